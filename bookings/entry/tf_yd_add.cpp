/*
 * Edits one booking, new or existing, and saves it through BookingEntry. The constructor fills the
 * fields from the preset, looks up the customer by phone and then keeps a copy of what is shown;
 * later questions and the save compare against that copy. Time, date and meal are tied together:
 * FollowTime adjusts the date and meal to a changed time, and ShowTimeNote explains a result that
 * may surprise. Checks run over the same fields, and Value() gathers them into a booking.
 */
#include "bookings/entry/tf_yd_add.h"

#include "bookings/entry/booking_commands.h"
#include "core/moment_text.h"
#include "core/tdm.h"
#include "rules/bookings/booking_periods.h"
#include "rules/members/member_register.h"
#include "screens/members/sales_employee_picker.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

namespace bookings {

TF_yd_add::TF_yd_add(const Booking &preset, BookedFrom place)
    : TillDialog(preset.row.IsNew() ? "增加预订" : "修改预订", "预订信息", "保存(F5)", "退出(Esc)"), preset_(preset),
      periods_(BookingPeriods(DM().db).All()), meantPeriod_(preset.mealPeriod), pages_(new BookingPages(preset))
{
    AddWhoAndWhen();
    NextColumn();
    AddTerms();
    AddBelow(pages_);
    pages_->setMinimumSize(860, 260);
    AddChecks();
    // Needs the fields and pages built above. It may replace the name and turn to the customer
    // page, which the next lines undo for an existing booking.
    LookUpPhone();
    if (!preset.row.IsNew()) {
        name_->SetValue(preset.customer); // it stays as it was booked
        pages_->setCurrentIndex(BookingPages::TablesPage);
    }
    LeaveLogToRule();
    // Taken once the fields have their starting values, including a name found by phone, so that
    // only later changes count as changes.
    shown_ = Value();
    // A new booking returns the number given by the save, a changed one keeps its own. reach_ is
    // OneTable unless AskWhoFollows has set it otherwise.
    OnSave([this, place] {
        BookingEntry entry(DM().db, place);
        if (preset_.row.IsNew()) return entry.SaveNewBooking(Value());
        entry.SaveChangedBooking(Value(), shown_, reach_);
        return preset_.row.code;
    });
}

void TF_yd_add::AddWhoAndWhen()
{
    std::vector<Option> periods;
    for (const MealPeriod &period : periods_) periods.push_back({period.name, PeriodCaption(period)});

    phone_ = AddField("联系电话：", new CodeEdit(preset_.phone));
    AddButtonBeside(phone_, "选择客户", [this] { PickCustomer(); });
    name_ = AddField("客户名称：", new TextEdit(preset_.customer));
    period_ = AddField("预订时段：", new ChoiceEdit(periods, preset_.mealPeriod));
    day_ = AddField("预抵时间：", new DateEdit(preset_.Day()));
    time_ = AddFieldBeside(day_, new TimeEdit(preset_.arrival.isEmpty() ? "00:00" : preset_.Time()));
    day_->setObjectName("day");
    time_->setObjectName("time");
    guests_ = AddField("消费人数：", new NumberEdit(preset_.guests));
    timeNote_ = AddFieldBeside(guests_, new ShownText({}, "section")); // right below the time
    timeNote_->setObjectName("timeNote");

    // Starting point for FollowTime: the day the booking belongs to, the date proposed by the
    // dialog and the time already dealt with. Without an arrival the day is that of the present
    // moment.
    bookedDay_ = preset_.arrival.isEmpty() ? BookedDay(Now()) : BookedDay(preset_.arrival);
    proposedDay_ = day_->date();
    followedTime_ = time_->time();
    ShowTimeNote();
    // The activated signal comes only from a choice by the user. When FollowTime sets the index
    // itself, this does not run, so the typed time and the meant meal are kept. The index fits
    // periods_ because the box was filled in that order.
    connect(period_, &QComboBox::activated, this, [this](int chosen) {
        meantPeriod_ = periods_[chosen].name;
        time_->setTime(QTime::fromString(periods_[chosen].start.trimmed(), "H:mm"));
        FollowTime();
    });
    // Waits until the time is finished, so that half-typed hours do not move the date or the meal.
    connect(time_, &QTimeEdit::editingFinished, this, [this] { FollowTime(); });
    connect(day_, &QDateEdit::dateChanged, this, [this] { ShowTimeNote(); });
}

// The meal is that of the time: else the other board would show the table free. So is the day, until somebody chooses
// one: half past midnight is the night after the day that was clicked.
void TF_yd_add::FollowTime()
{
    const QTime time = time_->time();
    if (time == followedTime_) return;
    followedTime_ = time;
    // A date that still equals the last proposal was not chosen by hand and may move with the
    // time; any other date stays. The proposal is never earlier than today.
    if (day_->date() == proposedDay_) {
        proposedDay_ = std::max(ArrivalDate(bookedDay_, time), Today());
        day_->setDate(proposedDay_);
    }
    const MealPeriod *period = PeriodAt(periods_, time);
    const int chosen = period_->currentIndex();
    // A negative index means no meal is selected, and is tested before periods_ is read with it.
    // PeriodAt has to return a pointer into periods_, as its distance from the start becomes the
    // index in the box.
    if (period && (chosen < 0 || periods_[chosen].start != period->start))
        period_->setCurrentIndex(int(period - periods_.data()));
    // Changing the date above may already have written the note through dateChanged, with the meal
    // still the old one. It is written again now that both fit.
    ShowTimeNote();
}

void TF_yd_add::ShowTimeNote()
{
    // Uses the time last followed, not the one in the box, which may be half typed.
    const QString time = followedTime_.toString("HH:mm"), period = period_->Value();
    const QDate day = BookedDay(QDateTime(day_->date(), followedTime_));
    QString note;
    // A differing day is reported first. If 00:30 on the 15th belongs to the 14th, the note says
    // that it counts as the 14th's meal. Otherwise a meal other than the meant one is named: 11:00
    // is lunch, not dinner. With neither, the empty note clears an earlier one.
    if (!period.isEmpty() && day != day_->date()) note = time + QString("算%1日的").arg(day.day()) + period;
    else if (!meantPeriod_.isEmpty() && period != meantPeriod_) note = time + "属于" + period + "，不是" + meantPeriod_;
    timeNote_->setText(note);
}

void TF_yd_add::AddTerms()
{
    constexpr int holdDigits = 4;
    hold_ = AddField("保留时长：", new NumberEdit(preset_.minutesHeld));
    hold_->setMaxLength(holdDigits);
    AddTextBeside(hold_, "分钟");
    deposit_ = AddField("预订押金：", new MoneyEdit(preset_.deposit));

    employee_ = AddField("营销员工：", new TypedChoice);
    employee_->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    employee_->addItems(MemberRegister(DM().db).SalesEmployees());
    employee_->setCurrentText(preset_.salesEmployee);
    AddButtonBeside(employee_, "选择营销员工", [this] {
        if (const auto name = SalesEmployeePicker("选择营销员工").Pick()) employee_->setCurrentText(*name);
    });

    note_ = AddField("备注信息：", new TextEdit(preset_.note, 200));
    OnEnterIn(note_);
    hasDishes_ = AddField("", new TickEdit("预订菜品", !preset_.dishes.empty()));
    hasDishes_->setObjectName("hasDishes");
    // The starting tick was set before this connection and does not pass through it; the pages
    // were built from the same preset.
    connect(hasDishes_, &QCheckBox::toggled, this, [this](bool isTicked) { pages_->OfferDishes(isTicked); });
}

void TF_yd_add::AddChecks()
{
    // Does more than test the number: it settles time, date, meal and customer name. It is
    // therefore registered before the checks that read them.
    const auto hasPhone = [this] {
        FollowTime(); // the focus may not have left these two yet
        LookUpPhone();
        return !phone_->Value().isEmpty();
    };
    // The moments are compared as text, which is right only while both have the same fixed-width
    // form with the year first. A new booking for the present minute is refused, since the arrival
    // must be later.
    const auto liesAhead = [this] { // or they are late, and their table is still held
        const QString arrival = Value().arrival;
        return MinuteText() < arrival || (!preset_.row.IsNew() && arrival == preset_.arrival);
    };
    // Turns to the tables page when none is chosen, so the user sees where to choose.
    const auto hasTables = [this] {
        if (pages_->Tables().empty()) pages_->setCurrentIndex(BookingPages::TablesPage);
        return !pages_->Tables().empty();
    };
    Check(phone_, hasPhone, "联系电话不能为空，请重新输入！");
    Required(name_, "客户名称不能为空，请重新输入！");
    Required(period_, "预订时段不能为空，请重新输入！");
    const QString isPast = "预抵时间已过，请重新输入！";
    // Lets today pass even if the hour is over, so that the complaint falls on the time: at 14:00,
    // an arrival today at 12:00 passes here and fails in the next check.
    const auto isNoOldDay = [=, this] { return day_->date() >= Today() || liesAhead(); };
    Check(day_, isNoOldDay, isPast);
    Check(time_, liesAhead, isPast);
    Check(pages_, hasTables, "请选择要预订的餐台！");
    AskUnlikely([this] { return FindUnlikely(); });
    // Registered after the other checks. It has no message, as its box has already spoken;
    // cancelling makes it fail.
    Check(phone_, [this] { return AskWhoFollows(); });
}

std::vector<EditDialog::Unlikely> TF_yd_add::FindUnlikely() const
{
    // Values are held against shown_, so one that stood there from the start raises no question. A
    // hold of 180 minutes passes, 181 is asked about if it was changed. A deposit lowered from 200
    // to 50 asks about returning 150.
    constexpr int longHold = 3 * 60;
    std::vector<Unlikely> found;
    if (const QString later = TwelveHoursLater(); !later.isEmpty() && time_->Value() != shown_.Time())
        found.push_back({time_, "预抵时间是" + time_->Value() + "，不是" + later + "。"});
    const Money before = shown_.deposit, now = deposit_->Value();
    if (!preset_.row.IsNew() && now < before)
        found.push_back({deposit_, "预订押金由" + before.Text() + "元减为" + now.Text() + "元，需退还" +
                                       (before - now).Text() + "元。"});
    if (hold_->Value() > longHold && hold_->Value() != shown_.minutesHeld)
        found.push_back({hold_, "餐台将保留" + hold_->text() + "分钟。"});
    if (!preset_.row.IsNew() && !shown_.dishes.empty() && !hasDishes_->Value())
        found.push_back({hasDishes_, QString("已订的%1道菜品将全部取消。").arg(shown_.dishes.size())});
    return found;
}

// "7:30" for a dinner is half past seven in the evening. Empty: the time can be meant as it stands.
QString TF_yd_add::TwelveHoursLater() const
{
    // With dinner meant and starting at 17:00, 7:30 becomes 19:30: later the same day, not after
    // 22:00, within dinner, and 7:30 lies before its start, so "19:30" is returned. 12:30 wraps
    // round to 00:30 and fails the first comparison; 10:30 gives 22:30, which is too late.
    const QTime lastGuests(22, 0);
    const QTime time = time_->time(), later = time.addSecs(12 * 60 * 60);
    const MealPeriod *meal = PeriodAt(periods_, later);
    const bool isSlip = time < later && later <= lastGuests && meal && meal->name == meantPeriod_ &&
                        time < QTime::fromString(meal->start.trimmed(), "H:mm");
    return isSlip ? later.toString("HH:mm") : QString();
}

bool TF_yd_add::AskWhoFollows()
{
    // Nothing to ask if no other tables belong to the party or the terms are unchanged. Past this
    // point preset_ must have at least one table, because the box names the first.
    if (preset_.others.isEmpty() || Value().HasTermsOf(shown_)) return true;
    const BoxAnswer answer = ShowYesNoCancelBox("客户[" + shown_.customer + "]同时预订的" + OthersOf(preset_) +
                                                "，是否一起修改？<br>选“否”只修改[" +
                                                preset_.tables.front().name.trimmed() + "]。");
    reach_ = answer == BoxAnswer::Confirmed ? Reach::WholeParty : Reach::OneTable;
    return answer != BoxAnswer::Cancelled;
}

Booking TF_yd_add::Value() const
{
    // Begins with a copy of the preset, so what no field shows, such as its row and the party's
    // other tables, is carried along. Without the dishes tick the list is empty, whatever the
    // pages hold.
    Booking booking = preset_;
    booking.customer = name_->Value();
    booking.phone = phone_->Value();
    booking.mealPeriod = period_->Value();
    booking.arrival = day_->Value() + ' ' + time_->Value();
    booking.guests = guests_->Value();
    booking.minutesHeld = hold_->Value();
    booking.deposit = deposit_->Value();
    booking.salesEmployee = employee_->Value();
    booking.note = note_->Value();
    booking.tables = pages_->Tables();
    booking.dishes = hasDishes_->Value() ? pages_->Dishes() : std::vector<BookedDish>();
    return booking;
}

bool TF_yd_add::eventFilter(QObject *watched, QEvent *event)
{
    // Not while another window is in front: half a number may stand there.
    if (watched == phone_ && event->type() == QEvent::FocusOut && focusWidget() != phone_ && isVisible())
        ShowErrorsOf([this] { LookUpPhone(); });
    return TillDialog::eventFilter(watched, event);
}

// Once for each number, so that a name typed afterwards stays.
void TF_yd_add::LookUpPhone()
{
    // A null string equals an empty one in Qt, so an empty box at the start causes no query.
    if (phone_->Value() == lookedUp_) return;
    lookedUp_ = phone_->Value();
    const Customer customer = Customers(DM().db).ByPhone(lookedUp_);
    pages_->ShowCustomer(customer);
    if (!customer.name.isEmpty()) name_->SetValue(customer.name);
    if (customer.member) pages_->setCurrentIndex(BookingPages::CustomerPage);
}

void TF_yd_add::PickCustomer()
{
    // Declared before the picker, whose search refers to it, and so outlives it.
    const Customers customers(DM().db);
    RowPicker picker("选择客户", "客户信息",
                     {{"客户编号", "m_bh"}, {"客户名称", "m_mc"}, {"联系电话", "phones"}, {"客户类型", "hyjb_mc"}},
                     [&](const QString &typed) { return customers.Search(typed); });
    const auto member = picker.PickRow();
    if (!member) return;
    pages_->ShowCustomer(customers.OfMember(*member));
    name_->SetValue(member->Text("m_mc"));
    phone_->SetValue(member->Text("phones"));
    // Read back from the box, so that it equals what LookUpPhone will compare. Otherwise the
    // number would be looked up again and could replace the name just picked.
    lookedUp_ = phone_->Value();
    name_->setFocus();
}

} // namespace bookings
