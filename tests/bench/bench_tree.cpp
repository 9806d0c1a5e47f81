// The company tree with 2,000 screens: reading and building it, and one letter typed in its search line.
#include "core/session/session.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/tree_loader.h"
#include "shell/trees/tree_search.h"
#include "support/database/test_session.h"

#include <benchmark/benchmark.h>

#include <QApplication>

namespace {

void build(benchmark::State& state)
{
    NavTree tree;
    tree.resize(300, 900);
    tree.show();
    for (auto _ : state) {
        MakeTree("System", tree);
        QCoreApplication::processEvents();
    }
    state.counters["nodes"] = double(tree.nodes().size());
}

void search(benchmark::State& state)
{
    NavTree tree;
    TreeSearch line(tree);
    tree.resize(300, 900);
    tree.show();
    MakeTree("System", tree);
    for (auto _ : state) {
        line.setText(line.text() == "s" ? "c" : "s");
        QCoreApplication::processEvents();
    }
}

} // namespace

BENCHMARK(build)->Unit(benchmark::kMillisecond);
BENCHMARK(search)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv)
{
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication app(argc, argv);
    TestSession session;
    session->execute(
        "EXECUTE BLOCK AS DECLARE I INTEGER = 0; BEGIN WHILE (I < 1900) DO BEGIN "
        "INSERT INTO COMPANYCHILDTREE (PARENT_ID, NODE_ORDER, CHILDNAME, DISPLAYCHILDTEXT, CHILD_INFO, "
        "PARENT, ACTIVE) VALUES (1 + MOD(:I, 12), 100 + :I, 'SCREEN ' || :I, 'Screen ' || :I, '-1', '-1', "
        "'T'); I = I + 1; END END");
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    return 0;
}
