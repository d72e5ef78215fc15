/*
 * Checks what a user can change inside a list: ticks set by click, tap or key, and cells typed
 * over in a dialog. RatesDialog holds the list for the cell tests; a typed rate passes through a
 * function that returns the changed row or throws the refusal. F5 saves, after which Key gives
 * what OnSave returned, unless a cell is refused.
 */
#include "core/made_row.h"
#include "tests/support/hands.h"
#include "ui/forms/edit_dialog.h"
#include "ui/lists/grid.h"

#include <gtest/gtest.h>

namespace {

Rows Dishes()
{
    const auto dish = [](const char *name, const char *rate) {
        return MakeRow({{"name", name}, {"rate", Money(rate)}, {"note", ""}});
    };
    return {dish("米饭", "1"), dish("啤酒", "0.875"), dish("春卷", "1"), dish("茶位", "1")};
}

QString Joined(const Rows &rows, const char *field = "name") { return TextsOf(rows, field).join(' '); }

// Rates and notes are typed over; that of the tea can't be.
class RatesDialog : public EditDialog {
public:
    RatesDialog() : EditDialog("折扣", "折扣")
    {
        const auto rate = [](const Row &row, Money typed) {
            // The box expected further down carries this text. A rate of exactly 1 is still
            // accepted.
            if (typed > Money::Whole(1)) throw Error("折扣不能大于1！");
            return ChangedRow(row, {{"rate", typed}});
        };
        const auto note = [](const Row &row, const QString &typed) { return ChangedRow(row, {{"note", typed}}); };
        const auto isTea = [](const Row &row) { return row.Text("name") == "茶位"; };
        AddWide(list = new Grid(
                    {{"名称", "name"},
                     {.caption = "折扣", .field = "rate", .format = Amount{}, .retyped = rate, .isLocked = isTea},
                     {.caption = "备注", .field = "note", .rewritten = note}},
                    "name"));
        list->setMinimumSize(420, 220);
        list->SetRows(Dishes());
        OnSave([] { return "saved"; });
    }
    Grid *list;
};

} // namespace

TEST(GridTicks, ByClickTapAndKey)
{
    Grid grid({{"选择", "ticked", CheckBox{}}, {"名称", "name"}}, "name");
    QStringList told;
    grid.LetTick({.may = [](const Row &row) { return row.Text("name") != "茶位"; },
                  .changed = [&](const Row &row, bool ticked) { told << (ticked ? "+" : "-") + row.Text("name"); }});
    grid.SetRows(Dishes());
    ClickCell(grid, "春卷", "选择");
    ClickCell(grid, "茶位");
    DoubleClickCell(grid, "米饭"); // the second of two quick taps doesn't take it back
    // A right click ticks nothing but makes the row current, so it is 啤酒 that Space then ticks.
    ClickCell(grid, "啤酒", {}, Qt::RightButton);
    Press(grid, Qt::Key_Space);
    SavePicture(grid, "ticks");
    EXPECT_EQ(told.join(' '), "+春卷 +米饭 +啤酒");
    // Ticked gives the rows in list order, not in the order of ticking.
    EXPECT_EQ(Joined(grid.Ticked()), "米饭 啤酒 春卷");

    grid.SetRows(Dishes()); // read anew
    grid.SetFilter([](const Row &row) { return row.Text("name") != "春卷"; });
    grid.InvertTicks();
    // The ticks outlast SetRows. Inverting touches only the rows that pass the filter: 米饭 and 啤酒
    // lose their ticks, 茶位 may not have one, and the hidden 春卷 keeps its own.
    EXPECT_EQ(Joined(grid.Ticked()), "春卷");
}

TEST(GridCells, OnlyWhatWasTypedChanges)
{
    RatesDialog dialog;
    ClickCell(dialog, "啤酒", "折扣");
    SavePicture(dialog, "typed_cell");
    ClickCell(dialog, "茶位", "折扣");
    TypeInCell(dialog, "米饭", "折扣", "0.5");
    TypeInCell(dialog, "米饭", "备注", "少盛");
    ClickCell(dialog, "春卷");
    // Escape takes back the 0 without closing the dialog; then .9 is typed and Down stores it,
    // giving 0.9000 in the third row.
    for (const Qt::Key key : {Qt::Key_0, Qt::Key_Escape, Qt::Key_Period, Qt::Key_9, Qt::Key_Down}) Press(dialog, key);
    EXPECT_TRUE(dialog.isVisible());
    EXPECT_EQ(Joined(dialog.list->AllRows(), "rate"), "0.5000 0.8750 0.9000 1.0000");
    EXPECT_EQ(dialog.list->AllRows().front().Text("note"), "少盛");
}

TEST(GridCells, TabGoesOnInTheNextField)
{
    RatesDialog dialog;
    ClickCell(dialog, "米饭", "折扣");
    // Tab stores the 0 and goes on to the note, which takes the 5; F5 must count that cell too,
    // though nobody has left it.
    for (const Qt::Key key : {Qt::Key_0, Qt::Key_Tab, Qt::Key_5, Qt::Key_F5}) Press(dialog, key);
    EXPECT_EQ(dialog.list->AllRows().front().Amount("rate"), Money());
    EXPECT_EQ(dialog.list->AllRows().front().Text("note"), "5");
}

TEST(GridCells, WhatIsRefusedStopsTheSaving)
{
    RatesDialog dialog;
    ExpectBox("这里不能输入负数！");
    TypeInCell(dialog, "米饭", "折扣", "-0.1");
    // Typed after the first refusal; 2 is above 1, so F5 meets the second refusal and nothing is
    // saved.
    Press(dialog, Qt::Key_2);
    ExpectBox("折扣不能大于1！");
    Press(dialog, Qt::Key_F5);
    EXPECT_EQ(dialog.Key(), "");

    Press(dialog, Qt::Key_0);
    Press(dialog, Qt::Key_F5);
    EXPECT_EQ(dialog.Key(), "saved");
    EXPECT_EQ(dialog.list->AllRows().front().Amount("rate"), Money());
}
