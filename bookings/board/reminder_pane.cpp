/*
 * Lists the bookings that need attention within a number of minutes: arrivals or ends of hold,
 * whichever radio button is checked. Load() reads the list at once when a choice is clicked or its
 * minutes are entered. Tick() does so every minute through the poller, and first expires the
 * bookings that are due.
 */
#include "bookings/board/reminder_pane.h"

#include "bookings/board/board_filters.h"
#include "core/clock.h"
#include "core/tdm.h"
#include "rules/bookings/bookings.h"
#include "ui/forms/commands.h"
#include "ui/lists/field_keys.h"
#include "ui/lists/grid.h"

#include <QBoxLayout>
#include <QLabel>
#include <QRadioButton>
#include <QTimer>

namespace bookings {

ReminderPane::ReminderPane()
    : list_(new Grid({{"预抵时间", "ydxx_ydsj", Computed{[](const Row &row) { return row.Text("ydxx_ydsj").right(5); }},
                       Footer::Count},
                      {"保留时长", "ydxx_blsc", Number{}},
                      {"客户名称", "ydxx_khmc"},
                      {"联系电话", "ydxx_lxdh"},
                      {"餐台名称", "ctxx_mc"}})),
      poller_(DM())
{
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    AddChoice(*column, BookingLists::Reminder::Arrival, 60, "分钟内将要到达的客户");
    AddChoice(*column, BookingLists::Reminder::EndOfHold, 30, "分钟内将要到期的客户");
    // Must come before Load(), as Chosen() dereferences its search without a test and needs one
    // checked button. It also enables the fields of this row through the connection made in
    // AddChoice().
    choices_.front().button->setChecked(true);
    column->addWidget(list_, 1);
    list_->setObjectName("reminders");
    list_->SetEmptyText("这段时间内没有需要提醒的预订。");
    Load();

    auto *timer = new QTimer(this);
    timer->callOnTimeout(this, [this] { Tick(Now()); });
    timer->start(std::chrono::minutes(1));
}

void ReminderPane::AddChoice(QBoxLayout &column, BookingLists::Reminder of, int minutes, const QString &caption)
{
    const Choice choice{of, new QRadioButton("显示"), MakeSmallNumber(minutes)};
    choices_.push_back(choice);
    auto *label = new QLabel(caption);
    label->setBuddy(choice.minutes);
    auto *row = new QHBoxLayout;
    column.addLayout(row);
    row->addWidget(choice.button);
    for (QWidget *part : std::initializer_list<QWidget *>{choice.minutes, label}) {
        row->addWidget(part);
        // Both start disabled and then follow their button, so only the minutes of the checked row
        // can be edited.
        part->setEnabled(false);
        connect(choice.button, &QRadioButton::toggled, part, &QWidget::setEnabled);
    }
    row->addStretch();
    OnClick(choice.button, [this] { Load(); });
    OnEnter(choice.minutes, [this] { Load(); });
}

const ReminderPane::Choice &ReminderPane::Chosen() const
{
    return *std::ranges::find_if(choices_, [](const Choice &choice) { return choice.button->isChecked(); });
}

void ReminderPane::Load()
{
    // An answer still under way was asked with the earlier choice or minutes and would overwrite
    // this list.
    poller_.DropAnswer();
    list_->SetRows(BookingLists(DM().db).Reminders(Chosen().of, Chosen().minutes->Value(), Now()));
}

void ReminderPane::Tick(const QDateTime &now)
{
    // The choice and the minutes are read from the widgets here, before the work is handed over,
    // and go in as copies. Expire() comes before the reading, so the list reflects what it has
    // just closed.
    poller_.Ask([this, now, of = Chosen().of, minutes = Chosen().minutes->Value()](Database &db) {
        Bookings(db).Expire(now);
        return [this, rows = BookingLists(db).Reminders(of, minutes, now)] { list_->SetRows(rows); };
    });
}

} // namespace bookings
