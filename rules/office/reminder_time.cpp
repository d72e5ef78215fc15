#include "rules/office/reminder_time.h"

#include <QRegularExpression>

namespace {

QString TwoDigits(int number) { return QString("%1").arg(number, 2, 10, QChar('0')); }

QString PatternOf(ReminderKind kind)
{
    const QString time = " (?<time>\\d\\d:\\d\\d(:\\d\\d)?)";
    switch (kind) {
    case ReminderKind::Once: return "(?<date>\\d{4}-\\d\\d-\\d\\d)" + time;
    case ReminderKind::Weekly: return "每周(?<weekdays>[1-7](,[1-7])*)" + time;
    case ReminderKind::Monthly: return "每月(?<day>\\d\\d)日" + time;
    case ReminderKind::Yearly: return "每年(?<month>\\d\\d)月(?<day>\\d\\d)日" + time;
    case ReminderKind::Daily: return "每天" + time;
    case ReminderKind::Interval: break;
    }
    return "每隔(?<hours>\\d\\d)小时(?<minutes>\\d\\d)分 提醒一次";
}

} // namespace

const QStringList &ReminderKindNames()
{
    static const QStringList names = {"一次性提醒", "每周提醒", "每月提醒", "每年提醒", "每日提醒", "小时提醒"};
    return names;
}

std::optional<ReminderTime> ReminderTime::Read(int kind, const QString &text)
{
    if (kind < int(ReminderKind::Once) || kind > int(ReminderKind::Interval)) return {};
    const auto found = QRegularExpression(QRegularExpression::anchoredPattern(PatternOf(ReminderKind(kind))))
                           .match(text.trimmed());
    if (!found.hasMatch()) return {};
    ReminderTime when{.kind = ReminderKind(kind),
                      .date = QDate::fromString(found.captured("date"), Qt::ISODate),
                      .time = QTime::fromString(found.captured("time"), Qt::ISODate),
                      .month = std::max(1, found.captured("month").toInt()),
                      .day = std::max(1, found.captured("day").toInt()),
                      .hours = found.captured("hours").toInt(),
                      .minutes = found.captured("minutes").toInt()};
    for (const QString &weekday : found.captured("weekdays").split(',', Qt::SkipEmptyParts))
        when.weekdays.insert(weekday.toInt());
    return when;
}

QString ReminderTime::Text() const
{
    const QString clock = time.toString(" HH:mm:ss");
    QStringList digits;
    for (const int weekday : weekdays) digits << QString::number(weekday);
    switch (kind) {
    case ReminderKind::Once: return date.toString("yyyy-MM-dd") + time.toString(" HH:mm");
    case ReminderKind::Weekly: return "每周" + digits.join(',') + clock;
    case ReminderKind::Monthly: return "每月" + TwoDigits(day) + "日" + clock;
    case ReminderKind::Yearly: return "每年" + TwoDigits(month) + "月" + TwoDigits(day) + "日" + clock;
    case ReminderKind::Daily: return "每天" + clock;
    case ReminderKind::Interval: break;
    }
    return "每隔" + TwoDigits(hours) + "小时" + TwoDigits(minutes) + "分 提醒一次";
}

bool ReminderTime::IsDue(const QDateTime &now, int minuteCounter) const
{
    const QDate today = now.date();
    const bool isItsMinute = time.hour() == now.time().hour() && time.minute() == now.time().minute();
    switch (kind) {
    case ReminderKind::Once: return isItsMinute && date == today;
    case ReminderKind::Weekly: return isItsMinute && weekdays.contains(today.dayOfWeek());
    case ReminderKind::Monthly: return isItsMinute && day == today.day();
    case ReminderKind::Yearly: return isItsMinute && day == today.day() && month == today.month();
    case ReminderKind::Daily: return isItsMinute;
    case ReminderKind::Interval: break;
    }
    const int interval = hours * 60 + minutes;
    return interval > 0 && minuteCounter % interval == 0;
}
