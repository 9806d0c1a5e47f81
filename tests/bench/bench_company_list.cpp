/*
 * Times the company combo box in a real main window, on the data folder given as an argument.
 * openFirst builds a new Window for each round, while openAgain and typeLetter keep one whose list
 * was opened beforehand. Each measured step ends by processing events, so that painting is part of
 * its time.
 */
#include "core/login/data_folder.h"
#include "platform/controls/search_combo.h"
#include "platform/windows/style.h"
#include "shell/commands/commands.h"
#include "shell/selector/company_selector.h"
#include "support/database/test_session.h"

#include <benchmark/benchmark.h>

#include <QMainWindow>
#include <QTest>

// The company list until it is painted: opened as a whole for the first time, opened again, and narrowed by
// each typed letter.
//
//     bench_company_list DATAFOLDER

namespace {

class Window : public QMainWindow
{
public:
    Window() : selector(commands)
    {
        addToolBar(commands.toolBar("companyBar"));
        selector.fillModuleCombo("1");
        selector.setDefaultComboMode("COMPANY");
        selector.SelectCompany({"COMPANY", "6", "Indravanta Electricals Ltd"});
        resize(1400, 900);
        show();
        QCoreApplication::processEvents();
    }
    void open()
    {
        selector.ComboBox1->showPopup();
        QCoreApplication::processEvents();
    }

    // Must stand before selector, whose constructor takes it: members are built in the order of
    // their declaration.
    Commands commands{this};
    CompanySelector selector;
};

void openFirst(benchmark::State& state)
{
    for (auto _ : state) {
        // Building and destroying the window is kept out of the time; only the first opening of
        // its list counts.
        state.PauseTiming();
        auto window = std::make_unique<Window>();
        state.ResumeTiming();
        window->open();
        state.counters["companies"] = window->selector.ComboBox1->count();
        state.PauseTiming();
        window.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(openFirst)->Unit(benchmark::kMillisecond);

void openAgain(benchmark::State& state)
{
    Window window;
    window.open();
    for (auto _ : state) {
        window.selector.ComboBox1->hidePopup();
        window.open();
    }
}
BENCHMARK(openAgain)->Unit(benchmark::kMillisecond);

void typeLetter(benchmark::State& state)
{
    Window window;
    window.open();
    QLineEdit* text = window.selector.ComboBox1->lineEdit();
    for (auto _ : state) {
        // Selecting the old text lets the first typed letter replace it; otherwise the second
        // round would search for "indrindr".
        text->selectAll();
        QTest::keyClicks(window.selector.ComboBox1, "indr");
        QCoreApplication::processEvents();
    }
    state.counters["found"] = window.selector.ComboBox1->count();
}
BENCHMARK(typeLetter)->Unit(benchmark::kMillisecond)->Name("typeFourLetters");

} // namespace

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication app(argc, argv);
    applyStyle(app);
    benchmark::Initialize(&argc, argv);
    // Checked only after Initialize has taken its own options out of argv, so that what is left at
    // 1 is the data folder.
    if (argc < 2)
        return 2;
    openDatabase(DataFolder(argv[1]));
    beginSession("ANALYST");
    benchmark::RunSpecifiedBenchmarks();
    closeDatabase();
}
