/*
 * Lets the operator enter or change a reminder and saves it through Reminders. The constructor
 * turns the stored row into a ReminderTime, fills the fields from it and shows those that suit the
 * chosen kind. When() goes the other way and reads the fields back; the checks, ShowKind and the
 * save all use it, so they agree on what was entered.
 */
#include "frontdesk/tools/tfremind_add.h"

#include "core/clock.h"
#include "core/tdm.h"
#include "ui/forms/commands.h"
#include "ui/forms/option_lists.h"

namespace {

constexpr int mostHours = 12, mostMinutes = 60;

ChoiceEdit *ChoiceOf(const QStringList &words, int chosen) // counted from 1
{
    std::vector<Option> options;
    // The size is read before the push, so the codes run from "1". ChoiceUpTo(12, 3) shows the
    // words "01" to "12" and chooses code "3", the word "03".
    for (const QString &word : words) options.push_back({QString::number(options.size() + 1), word});
    return new ChoiceEdit(options, QString::number(chosen));
}

ChoiceEdit *ChoiceUpTo(int last, int chosen)
{
    QStringList numbers;
    for (int number = 1; number <= last; ++number) numbers << QString("%1").arg(number, 2, 10, QChar('0'));
    // A stored number above the last choice falls back to the last: 45 in a list up to 31 chooses
    // 31.
    return ChoiceOf(numbers, std::min(chosen, last));
}

// A third digit doesn't fit the stored text: the field takes its greatest value instead.
NumberEdit *TwoDigitEdit(const QString &name, int value, int greatest)
{
    auto *field = new NumberEdit(value);
    field->setObjectName(name);
    QObject::connect(field, &QLineEdit::textChanged, field, [=](const QString &text) {
        // SetValue changes the text and so runs this again, but a greatest value of two digits
        // ends it there. "123" in the minutes becomes 60, while "75" passes this test.
        if (text.size() > 2) field->SetValue(greatest);
    });
    return field;
}

// What the stored kind doesn't use, or a damaged text doesn't tell, begins with the present moment.
ReminderTime TimeOf(const Row *row)
{
    ReminderTime when = row ? ReminderTime::Read(row->Int("tx_txfs"), row->Text("tx_txsj")).value_or(ReminderTime{})
                            : ReminderTime{};
    if (!when.date.isValid()) when.date = Today();
    if (!when.time.isValid()) when.time = QTime::fromString(ClockTime(), "HH:mm");
    return when;
}

} // namespace

TFremind_add::TFremind_add(Reminders &reminders, const Row *row)
    : EditDialog(row ? "修改提醒信息" : "增加提醒", "提醒信息", "保存(F5)")
{
    const std::vector<Option> addressees = WithFirst({Reminder::everybody, Reminder::everybodyName},
                                                     OptionsOf(reminders.Addressees(), "czy_bh", "czy_mc"));
    auto *text = AddField("提醒内容：", new MemoEdit(row ? row->Text("tx_txnr") : QString(), Reminder::longestText));
    auto *addressee = AddField("提醒对象：",
                               new ChoiceEdit(addressees, row ? row->Text("tx_txdx") : Reminder::everybody));
    AddTimeFields(TimeOf(row));
    connect(kind_, &QComboBox::currentIndexChanged, this, [this] { ShowKind(); });
    // The kind was set before the signal was connected, so the first choice of visible fields
    // needs this call.
    ShowKind();
    OnKey(this, Qt::Key_F4, [this] { reject(); });
    resize(680, 420);

    // Lets the checks below pass at once for other kinds, so a field that is hidden can't block
    // saving.
    const auto isNot = [this](ReminderKind kind) { return When().kind != kind; };
    Required(text, "请填写提醒内容！");
    Required(addressee, "请选择提醒对象！");
    Check(
        weekdays_.front(), [=, this] { return isNot(ReminderKind::Weekly) || !When().weekdays.empty(); },
        "请选择每周的哪些天进行提醒！");
    Check(
        minutes_, [=, this] { return isNot(ReminderKind::Interval) || !minutes_->text().isEmpty(); },
        "请设置正确的提醒时间！");
    Check(
        minutes_, [=, this] { return isNot(ReminderKind::Interval) || minutes_->Value() > 0; },
        "提醒时间中，分钟数值不允许小于零！");
    // Reads the fields anew at each call. The id is copied here, 0 for a new reminder, so the row
    // isn't needed after the constructor.
    const auto entered = [=, this, id = row ? row->Id() : 0] {
        return Reminder{id, When(), addressee->Chosen(), text->Value()};
    };
    LeaveLogToRule();
    // Calls entered() once now, to keep the starting values for comparison, and again on saving.
    // These are the values as the fields show them, with defaults and limits applied, not the raw
    // row. Reminders is held by reference and must outlive the dialog.
    OnSave([=, &reminders, before = entered()] { return reminders.Save(entered(), before, DM().login.OperatorName); });
}

void TFremind_add::AddTimeFields(const ReminderTime &when)
{
    // The choice is counted from 1 and cast straight back to ReminderKind in When(), so the names
    // must stand in the order of the enum's values, beginning at 1.
    kind_ = AddField("提醒方式：", ChoiceOf(ReminderKindNames(), int(when.kind)));
    date_ = AddField("提醒日期：", new DateEdit(when.date.toString(Qt::ISODate)));
    for (const char *name : {"周一", "周二", "周三", "周四", "周五", "周六", "周日"}) {
        // The size before the push gives the day's number: the first box is 1 and the seventh is
        // 7. When() counts the same way.
        auto *box = new TickEdit(name, when.weekdays.contains(int(weekdays_.size()) + 1));
        weekdays_.push_back(weekdays_.empty() ? AddField("每周：", box) : AddFieldBeside(weekdays_.front(), box));
    }
    month_ = AddField("月份：", ChoiceUpTo(12, when.month));
    day_ = AddField("日期：", ChoiceUpTo(31, when.day));
    time_ = AddField("提醒时间：", new TimeEdit(when.time.toString("HH:mm")));
    hours_ = AddField("每隔：", TwoDigitEdit("hours", when.hours, mostHours));
    AddTextBeside(hours_, "小时");
    minutes_ = AddFieldBeside(hours_, TwoDigitEdit("minutes", when.minutes, mostMinutes));
    AddTextBeside(hours_, "分  提醒一次");
}

// Names one field for each row: the first weekday stands for all seven, and the hours stand for
// the minutes placed beside them. A yearly reminder, for example, shows month, day and time.
// Hidden fields keep their values, so changing the kind and back loses nothing.
void TFremind_add::ShowKind()
{
    const ReminderKind kind = When().kind;
    SetShown(date_, kind == ReminderKind::Once);
    SetShown(weekdays_.front(), kind == ReminderKind::Weekly);
    SetShown(month_, kind == ReminderKind::Yearly);
    SetShown(day_, kind == ReminderKind::Monthly || kind == ReminderKind::Yearly);
    SetShown(time_, kind != ReminderKind::Interval);
    SetShown(hours_, kind == ReminderKind::Interval);
}

ReminderTime TFremind_add::When() const
{
    // Takes every field, including hidden ones, and leaves it to the kind to tell which of them
    // count. The hours field accepts two digits up to 99, so the limit is applied here: 15 is read
    // as 12.
    ReminderTime when{.kind = ReminderKind(kind_->Value().toInt()),
                      .date = date_->date(),
                      .time = time_->time(),
                      .month = month_->Value().toInt(),
                      .day = day_->Value().toInt(),
                      .hours = std::min(hours_->Value(), mostHours),
                      .minutes = minutes_->Value()};
    for (size_t i = 0; i < weekdays_.size(); ++i)
        if (weekdays_[i]->Value()) when.weekdays.insert(int(i) + 1);
    return when;
}
