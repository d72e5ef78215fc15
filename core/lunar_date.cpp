/*
 * Converts Gregorian dates to the Chinese lunar calendar and writes dates in six styles. The
 * conversion counts the days since the lunar new year of 1901 and takes away whole years, then
 * months, until the rest lies within one month. Month lengths are bits that can be read only
 * together with the table of leap months, since a leap month shifts the places of those after it.
 */
#include "core/lunar_date.h"

#include <map>

namespace {

constexpr int firstYear = 1901, lastYear = 2050;
constexpr int shortMonth = 29, longMonth = 30;

// A bit for each month of a year, the leap month in its place, from the highest bit down: set is a long month.
constexpr quint16 monthLengths[lastYear - firstYear + 1] = {
    0x4AE0, 0xA570, 0x5268, 0xD260, 0xD950, 0x6AA8, 0x56A0, 0x9AD0, 0x4AE8, 0x4AE0, // 1901
    0xA4D8, 0xA4D0, 0xD250, 0xD548, 0xB550, 0x56A0, 0x96D0, 0x95B0, 0x49B8, 0x49B0, // 1911
    0xA4B0, 0xB258, 0x6A50, 0x6D40, 0xADA8, 0x2B60, 0x9570, 0x4978, 0x4970, 0x64B0, // 1921
    0xD4A0, 0xEA50, 0x6D48, 0x5AD0, 0x2B60, 0x9370, 0x92E0, 0xC968, 0xC950, 0xD4A0, // 1931
    0xDA50, 0xB550, 0x56A0, 0xAAD8, 0x25D0, 0x92D0, 0xC958, 0xA950, 0xB4A8, 0x6CA0, // 1941
    0xB550, 0x55A8, 0x4DA0, 0xA5B0, 0x52B8, 0x52B0, 0xA950, 0xE950, 0x6AA0, 0xAD50, // 1951
    0xAB50, 0x4B60, 0xA570, 0xA570, 0x5260, 0xE930, 0xD950, 0x5AA8, 0x56A0, 0x96D0, // 1961
    0x4AE8, 0x4AD0, 0xA4D0, 0xD268, 0xD250, 0xD528, 0xB540, 0xB6A0, 0x96D0, 0x95B0, // 1971
    0x49B0, 0xA4B8, 0xA4B0, 0xB258, 0x6A50, 0x6D40, 0xADA0, 0xAB60, 0x9370, 0x4978, // 1981
    0x4970, 0x64B0, 0x6A50, 0xEA50, 0x6B28, 0x5AC0, 0xAB60, 0x9368, 0x92E0, 0xC960, // 1991
    0xD4A8, 0xD4A0, 0xDA50, 0x5AA8, 0x56A0, 0xAAD8, 0x25D0, 0x92D0, 0xC958, 0xA950, // 2001
    0xB4A0, 0xB550, 0xB550, 0x55A8, 0x4BA0, 0xA5B0, 0x52B8, 0x52B0, 0xA930, 0x74A8, // 2011
    0x6AA0, 0xAD50, 0x4DA8, 0x4B60, 0x9570, 0xA4E0, 0xD260, 0xE930, 0xD530, 0x5AA0, // 2021
    0x6B50, 0x96D0, 0x4AE8, 0x4AD0, 0xA4D0, 0xD258, 0xD250, 0xD520, 0xDAA0, 0xB5A0, // 2031
    0x56D0, 0x4AD8, 0x49B0, 0xA4B8, 0xA4B0, 0xAA50, 0xB528, 0x6D20, 0xADA0, 0x55B0, // 2041
};

// A year listed here uses thirteen bits of monthLengths, another one twelve, so the two tables
// must change together.
const std::map<int, int> leapMonths = {
    {1903, 5},  {1906, 4}, {1909, 2}, {1911, 6}, {1914, 5}, {1917, 2}, {1919, 7}, {1922, 5}, {1925, 4},  {1928, 2},
    {1930, 6},  {1933, 5}, {1936, 3}, {1938, 7}, {1941, 6}, {1944, 4}, {1947, 2}, {1949, 7}, {1952, 5},  {1955, 3},
    {1957, 8},  {1960, 6}, {1963, 4}, {1966, 3}, {1968, 7}, {1971, 5}, {1974, 4}, {1976, 8}, {1979, 6},  {1982, 4},
    {1984, 10}, {1987, 6}, {1990, 5}, {1993, 3}, {1995, 8}, {1998, 5}, {2001, 4}, {2004, 2}, {2006, 7},  {2009, 5},
    {2012, 4},  {2014, 9}, {2017, 6}, {2020, 4}, {2023, 2}, {2025, 6}, {2028, 5}, {2031, 3}, {2033, 11}, {2036, 6},
    {2039, 5},  {2042, 2}, {2044, 7}, {2047, 5}, {2050, 3}};

// `digits` holds ten characters, the one for 0 first: a digit's value is the index.
QString WithDigits(const QString &text, const QString &digits)
{
    QString written;
    for (const QChar letter : text) written += letter.isDigit() ? digits[letter.digitValue()] : letter;
    return written;
}

} // namespace

int LunarLeapMonth(int year)
{
    const auto found = leapMonths.find(year);
    return found == leapMonths.end() ? 0 : found->second;
}

// `month` runs from 1 to 12. In 2023, whose leap month follows month 2, the bits 0x4DA8 begin with
// 0100: month 1 has 29 days, month 2 has 30, its leap month 29, and month 3 reads place 4.
LunarMonthLength LunarMonthDays(int year, int month)
{
    // Other years have no bits, and the index below would leave the table.
    if (year < firstYear || year > lastYear) return {longMonth};
    const auto length = [year](int place) {
        // Place 1 is bit 15, place 13 is bit 3.
        return monthLengths[year - firstYear] >> (16 - place) & 1 ? longMonth : shortMonth;
    };
    const int leap = LunarLeapMonth(year);
    const int place = leap > 0 && month > leap ? month + 1 : month;
    return {length(place), month == leap ? length(place + 1) : 0};
}

int LunarYearDays(int year)
{
    int sum = 0;
    for (int month = 1; month <= 12; ++month) {
        const LunarMonthLength length = LunarMonthDays(year, month);
        sum += length.days + length.leapDays;
    }
    return sum;
}

LunarDate GregorianToLunar(QDate date)
{
    const QDate firstKnown(1901, 1, 1), lastMonthOf1900(1901, 1, 20), newYear(1901, 2, 19);
    if (!date.isValid() || date < firstKnown) return {};
    // 1901-01-01 was day 11 of month 11. The tables begin with the new year on 1901-02-19, so the
    // weeks before it are counted here.
    if (date < lastMonthOf1900) return {1900, 11, int(firstKnown.daysTo(date)) + 11};
    if (date < newYear) return {1900, 12, int(lastMonthOf1900.daysTo(date)) + 1};

    // Counted from 0, hence the + 1 below. 1901-03-20 is 29 days on; month 1 of 1901 has 29, so 0
    // remain: month 2, day 1.
    qint64 days = newYear.daysTo(date);
    for (int year = firstYear; year <= lastYear; ++year) {
        if (const int inYear = LunarYearDays(year); days >= inYear) {
            days -= inYear;
            continue;
        }
        for (int month = 1; month <= 12; ++month) {
            const LunarMonthLength length = LunarMonthDays(year, month);
            // Without a leap month the second length is 0: no rest is below it, and nothing is
            // taken away.
            for (const int inMonth : {length.days, length.leapDays}) {
                if (days < inMonth) return {year, month, int(days) + 1};
                days -= inMonth;
            }
        }
    }
    // Reached by dates after the last lunar year of the table.
    return {};
}

QString FormatCalendarDate(CalendarStyle style, QDate date)
{
    const QString words = date.toString("yyyy年MM月d日");
    switch (style) {
    case CalendarStyle::LunarMonthAndDay: {
        const LunarDate lunar = GregorianToLunar(date);
        // A leap month looks like the month before it, and a date outside the calendar gives
        // 00-00.
        return QString::asprintf("%02d-%02d", lunar.month, lunar.day);
    }
    case CalendarStyle::Dashes: return date.toString("yyyy-MM-d");
    case CalendarStyle::Slashes: return date.toString("yyyy/MM/d");
    case CalendarStyle::Words: break;
    case CalendarStyle::Numerals: return WithDigits(words, "○一二三四五六七八九");
    case CalendarStyle::BankersNumerals: return WithDigits(words, "零壹贰叁肆伍陆柒捌玖");
    }
    return words;
}
