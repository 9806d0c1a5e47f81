/*
 * Checks how a report window keeps the request it was opened with, answers questions about it, and
 * is found again and closed through the desk. Most tests change one field of a common request,
 * open a window with it on a fake desk and compare the texts or the window they get back. The last
 * test runs routines by name through the desk's registry.
 */
#include "reports/windows/frm_child.h"
#include "support/fake_desk.h"

#include <gtest/gtest.h>

namespace {

// The flag stands in for unsaved work: while it is false, the window refuses to close.
class TfrmSample : public ReportWindow
{
    Q_OBJECT

public:
    using ReportWindow::ReportWindow;
    bool canClose() override { return saved; }
    bool saved = true;
};

class TfrmOther : public ReportWindow
{
    Q_OBJECT

public:
    using ReportWindow::ReportWindow;
};

ScreenRequest balanceSheet()
{
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = "FINANCE";
    request.hChild = "BALANCE SHEET";
    request.code = "476";
    request.coName = "Tarvella Mills";
    request.dParent = "Finance";
    request.dChild = "Balance Sheet";
    return request;
}

template <class T>
T* openWindow(FakeDesk& desk, const ScreenRequest& request)
{
    auto* window = new T(desk);
    // The identity is set before the desk shows the window, so the desk never shows one of these
    // without its request.
    window->setIdentity(request);
    desk.show(window);
    return window;
}

} // namespace

TEST(ReportWindow, KeyTakesTheShownNodesOfAverages)
{
    ScreenRequest request = balanceSheet();
    // The key normally takes hParent and hChild. Under Averages it takes the shown names, dParent
    // and dChild, except for the fact sheet, which goes back to the first pair. Without an access
    // type the key ends in local.
    EXPECT_EQ(request.key(), "COMPANY|FINANCE|BALANCE SHEET|476|local");
    request.dParent = "Averages";
    EXPECT_EQ(request.key(), "COMPANY|Averages|Balance Sheet|476|local");
    request.hChild = "fact sheet";
    EXPECT_EQ(request.key(), "COMPANY|FINANCE|fact sheet|476|local");
}

TEST(ReportWindow, AnswersItsIdentityByKey)
{
    FakeDesk desk;
    ScreenRequest request = balanceSheet();
    request.hChild = "Mergers & Acquisitions";
    auto* window = openWindow<TfrmSample>(desk, request);
    window->statsRow = 12;
    window->setOwnMoney(MoneyView("USD", "US $", "Mn.", {}));

    // Names are found whatever their case. The caption turns & into "and" while the identity keeps
    // it, an empty name gives the whole identity in one text, and an unknown name gives an empty
    // answer.
    const std::pair<const char*, const char*> cases[] = {
        {"module", "COMPANY"},
        {"HCHILD", "MERGERS & ACQUISITIONS"},
        {"Co_Name", "Tarvella Mills"},
        {"caption", " FINANCE  >>  MERGERS and ACQUISITIONS >> Tarvella Mills "},
        {"statsrow", "12"},
        {"FCCODE", "USD"},
        {"main", "COMPANY|FINANCE|MERGERS & ACQUISITIONS|476|local"},
        {"", "COMPANY|FINANCE|MERGERS & ACQUISITIONS|Tarvella Mills|476|FINANCE|BALANCE SHEET|"},
        {"colour", ""},
    };
    for (const auto& [key, value] : cases)
        EXPECT_EQ(GetFormVariables(window, key), value) << key;
    EXPECT_EQ(GetFormVariables(nullptr, "MODULE"), "");
}

TEST(ReportWindow, TabNamesCompanyAndScreenAndResultsTheirPeriod)
{
    FakeDesk desk;
    const auto tab = [&](const char* parent, const char* folder, const char* screen) {
        ScreenRequest request = balanceSheet();
        request.hParent = parent;
        request.dParent = folder;
        request.nodeText = screen;
        request.dChild = QString(screen).toUpper();
        return openWindow<TfrmSample>(desk, request)->property("tabText").toString();
    };
    // The first screen shows its own name alone. The second takes the period from its folder,
    // because "Reported" would not tell which results are meant.
    EXPECT_EQ(tab("RATIOS", "RATIOS", "TTM Ratios"), "Tarvella Mills\nTTM Ratios");
    EXPECT_EQ(tab("FULL YEARLY", "FULL YEAR", "Reported"), "Tarvella Mills\nFull Year Reported");
}

TEST(ReportWindow, FitsBesideAnotherWhateverItsTitle)
{
    FakeDesk desk;
    ScreenRequest request = balanceSheet();
    const int width = openWindow<TfrmChild>(desk, request)->minimumSizeHint().width();
    // A name of 162 characters must leave the minimum width as it was, or a long title would keep
    // two windows from fitting side by side.
    request.coName = QString("Heavy Engineering ").repeated(9);
    EXPECT_EQ(openWindow<TfrmChild>(desk, request)->minimumSizeHint().width(), width);
}

TEST(ReportWindow, IsFoundByRequestAndClass)
{
    FakeDesk desk;
    auto* first = openWindow<TfrmSample>(desk, balanceSheet());
    auto* front = openWindow<TfrmSample>(desk, balanceSheet());
    // Shown without an identity, so neither the request below nor an empty one may find it,
    // although its class fits.
    desk.show(new TfrmOther(desk));

    ScreenRequest request = balanceSheet();
    request.module = "company";
    request.accessType = "LOCAL";
    // Both windows fit, and the one in front wins. Case does not count, and a window opened
    // without an access type answers to LOCAL.
    EXPECT_EQ(desk.findWindow<TfrmSample>(request), front);
    EXPECT_EQ(desk.findWindow<TfrmOther>(request), nullptr);
    EXPECT_EQ(desk.findWindow(ScreenRequest()), nullptr) << "a window without identity is nobody's";
    desk.bringToFront(first);
    EXPECT_EQ(desk.findWindow<TfrmSample>(request), first);
    request.code = "477";
    EXPECT_EQ(desk.findWindow<TfrmSample>(request), nullptr);
}

TEST(ReportWindow, ClosesUnlessItHoldsUnsavedWork)
{
    FakeDesk desk;
    // A QPointer turns null when its window is deleted, so it can still be asked afterwards.
    QPointer<TfrmSample> window = openWindow<TfrmSample>(desk, balanceSheet());
    const ScreenResult result = ScreenResult::window(window);
    window->saved = false;
    EXPECT_FALSE(window->close());
    window->saved = true;
    EXPECT_TRUE(window->close());
    // The closed window is deleted by a posted event. No event loop runs here, so the event has to
    // be sent by hand before the checks.
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    EXPECT_FALSE(window);
    EXPECT_FALSE(result) << "the result of a window that is gone leads nowhere";
}

TEST(ScreenRegistry, RunsTheRoutineOrSaysThatThereIsNone)
{
    FakeDesk desk;
    desk.registry.add("ShowFinanceScreen", [](const ScreenRequest& request, Desk&) {
        return ScreenResult::message(request.code);
    });
    EXPECT_EQ(desk.run("ShowFinanceScreen", balanceSheet()).message(), "476");
    const ScreenResult missing = desk.run("ShowNothing", balanceSheet());
    EXPECT_FALSE(missing);
    EXPECT_EQ(missing.message(), "This screen is not available");
}

#include "report_window_test.moc"
