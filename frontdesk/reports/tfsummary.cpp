/*
 * Builds the board from which business reports are opened, with a date range and a few tools at
 * the top. The constructor lays out one panel for each hub group, MakeGroup fills it with cards,
 * and a click on a card checks the user's right and then opens its report on the range. The range
 * is read at the moment of the click, so each report gets the days entered by then. Cards and
 * tools are shown whether or not the user holds the right, since that is checked on use.
 */
#include "frontdesk/reports/tfsummary.h"

#include "frontdesk/reports/hub_entries.h"
#include "rules/bookings/booking_periods.h"
#include "rules/front_rights.h"
#include "screens/front/notes/tfnote.h"
#include "screens/front/shell_commands.h"
#include "ui/forms/commands.h"
#include "ui/forms/range_edit.h"
#include "ui/forms/shown_text.h"
#include "ui/theme/theme.h"

#include <QGridLayout>

namespace {

constexpr int groupsInRow = 3, widthOfGroup = 300, sizeOfIcon = 28;

struct Tool {
    const char *name, *caption;
    Right right;
    void (*open)();
};
const Tool tools[] = {
    {"button1", "计算器", FrontRight::reportsCalculator, RunCalculator},
    {"button2", "便签记录", FrontRight::reportsNotes, ShowNotes},
    {"button3", "记事本", FrontRight::reportsEditor, RunEditor},
};

} // namespace

tfsummary::tfsummary() : TFbaseform("营业查询"), range_(new RangeEdit)
{
    auto *caption = new QLabel("查询时间：");
    caption->setBuddy(range_->from);
    auto *bar = new QHBoxLayout;
    bar->addWidget(new ShownText(windowTitle(), "title"));
    bar->addSpacing(24);
    bar->addWidget(caption);
    bar->addWidget(range_);
    bar->addStretch();
    for (const Tool &tool : tools) {
        // Holding tool by reference is sound because the tools array is static and outlives the
        // dialog.
        QPushButton *button = AddButton(bar, tool.caption, [&tool] {
            if (CheckRight(tool.right)) tool.open();
        });
        button->setObjectName(tool.name);
    }
    AddCancelButton(bar, "退出")->setIcon(ThemeIcon("leave"));

    auto *board = new QGridLayout;
    board->setSpacing(14);
    for (const HubGroup &group : HubGroups()) {
        // The count before adding gives the place: with 3 groups on the board, the fourth goes to
        // row 1, column 0.
        const int row = board->count() / groupsInRow, column = board->count() % groupsInRow;
        board->addWidget(MakeGroup(group), row, column);
        board->setColumnMinimumWidth(column, widthOfGroup);
        board->setColumnStretch(column, 1);
    }

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(24, 14, 24, 24);
    layout->setSpacing(14);
    layout->addLayout(bar);
    layout->addLayout(board);
    range_->from->setDate(BookedDay(Now())); // after midnight the evening is still today's business
    range_->setFocus();
}

QWidget *tfsummary::MakeGroup(const HubGroup &group)
{
    auto *panel = new QWidget;
    auto *column = new QVBoxLayout(panel);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(6);
    column->addWidget(new ShownText(group.heading, "section"));
    for (const HubEntry &entry : group.entries) column->addWidget(MakeCard(entry));
    // Takes up the spare height, so that the cards of a shorter group stay at the top.
    column->addStretch();
    return panel;
}

QWidget *tfsummary::MakeCard(const HubEntry &entry)
{
    auto *card = new QPushButton;
    // In a dialog push buttons are auto-default, and Enter in a date field could otherwise press a
    // card.
    card->setAutoDefault(false);
    card->setProperty("role", "card");
    card->setObjectName(entry.description);
    // The button has no text of its own, only labels lying on it, so assistive tools need the name
    // from here.
    card->setAccessibleName(entry.title);
    // The entry is held by reference, so the groups that HubGroups gives must live at least as
    // long as this board.
    OnClick(card, [this, &entry] {
        if (CheckRight(entry.right)) entry.show(range_->Days());
    });

    auto *icon = new QLabel;
    icon->setProperty("role", "badge");
    icon->setAlignment(Qt::AlignCenter);
    icon->setPixmap(ThemeIcon(entry.icon).pixmap(sizeOfIcon));
    auto *face = new QGridLayout(card);
    face->setContentsMargins(10, 8, 10, 8);
    face->setHorizontalSpacing(12);
    face->setVerticalSpacing(0);
    face->addWidget(icon, 0, 0, 2, 1, Qt::AlignCenter);
    face->addWidget(new ShownText(entry.title, "header"), 0, 1);
    face->addWidget(new ShownText(entry.description, "caption"), 1, 1);
    face->setColumnStretch(1, 1);
    // The labels cover the button and would otherwise get the mouse events meant for it. This has
    // to come after they are in the layout, which makes them children of the card.
    for (QLabel *label : card->findChildren<QLabel *>()) label->setAttribute(Qt::WA_TransparentForMouseEvents);
    return card;
}

// The temporary lives until exec returns, which is when the dialog is closed.
void ShowBusinessQuery() { tfsummary().exec(); }
