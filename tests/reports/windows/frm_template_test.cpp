#include "reports/windows/frm_template.h"

#include "platform/grid/prof_grid.h"
#include "support/fake_desk.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QClipboard>

namespace {

TEST(TfrmTemplate, TakesFormulasAndKeepsTheCaseOfItsNames)
{
    FakeDesk desk;
    ScreenRequest request;
    request.module = "COMPANY";
    request.hChild = "My Ratios";
    request.code = "6";
    auto* window = desk.windowFor<TfrmTemplate>(request);
    EXPECT_EQ(window->formVariable("HCHILD"), "My Ratios");

    GridDocument& grid = window->document();
    grid.setSize(2, 3);
    grid.setNumber(0, 1, 20);
    window->ProfGrid1->setCurrentCell(1, 1);
    QApplication::clipboard()->setText("=A2*1.5");
    window->ProfGrid1->paste();
    EXPECT_EQ(grid.number(1, 1), 30);
}

} // namespace
