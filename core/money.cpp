#include "core/money.h"

#include "core/error.h"

#include <QRegularExpression>

namespace {

using Wide = __int128;

Wide RoundedToEven(Wide value, Wide unit)
{
    const Wide whole = value / unit, rest = value % unit, twice = (rest < 0 ? -rest : rest) * 2;
    const bool away = twice > unit || (twice == unit && whole % 2 != 0);
    if (!away) return whole;
    return value < 0 ? whole - 1 : whole + 1;
}

// The last digit of a number with these decimals, in 1/10000.
qint64 UnitOf(int decimals)
{
    qint64 unit = 1;
    for (int i = 4; i > decimals; --i) unit *= 10;
    return unit;
}

QString Decimal(qint64 units, int decimals)
{
    const qint64 unit = UnitOf(decimals);
    const qint64 rounded = (std::abs(units) + unit / 2) / unit;
    const qint64 scale = 10000 / unit;
    QString text = QString::number(rounded / scale);
    if (decimals > 0) text += '.' + QString::number(rounded % scale).rightJustified(decimals, '0');
    return units < 0 && rounded != 0 ? '-' + text : text;
}

// Long lists read hundreds of thousands of numbers such as "-12.50000000". Nothing: it has another shape, or must be
// rounded.
std::optional<qint64> PlainUnits(const char *text)
{
    constexpr int mostDigits = 14;
    const bool isNegative = *text == '-';
    const char *first = text + isNegative, *next = first;
    qint64 units = 0;
    for (; *next >= '0' && *next <= '9' && next - first < mostDigits; ++next)
        units = units * 10 + (*next - '0') * 10000;
    if (next == first) return {};
    if (*next == '.') {
        ++next;
        for (int unit = 1000; *next == '0' || (unit > 0 && *next > '0' && *next <= '9'); ++next, unit /= 10)
            units += (*next - '0') * unit;
    }
    if (*next != '\0') return {};
    return isNegative ? -units : units;
}

} // namespace

Money::Money(const char *text)
{
    const auto units = PlainUnits(text);
    *this = units ? FromUnits(*units) : Money(QString::fromLatin1(text));
}

Money::Money(const QString &text)
{
    const auto read = Parse(text);
    if (!read) throw Error("“" + text + "”不是有效的数字！");
    *this = *read;
}

std::optional<Money> Money::Parse(const QString &typed)
{
    static const QRegularExpression shape(R"(^\s*([+-]?)(\d{0,14})(?:\.(\d{0,4})(\d*?)0*)?\s*$)");
    const auto match = shape.match(typed);
    const QString whole = match.captured(2), decimals = match.captured(3), rest = match.captured(4);
    if (whole.isEmpty() && decimals.isEmpty()) return {};
    qint64 units = (whole + decimals.leftJustified(4, '0')).toLongLong();
    if (rest > "5" || (rest == "5" && units % 2 != 0)) ++units;
    return FromUnits(match.captured(1) == "-" ? -units : units);
}

QString Money::Text() const { return Decimal(units_, 2); }

QString Money::Exact() const { return Decimal(units_, 4); }

QString Money::Shortest() const
{
    QString text = Exact();
    while (text.endsWith('0')) text.chop(1);
    if (text.endsWith('.')) text.chop(1);
    return text;
}

Money Money::Times(Money factor) const { return FromUnits(qint64(RoundedToEven(Wide(units_) * factor.units_, 10000))); }

Money Money::Times(Money first, Money second) const
{
    return FromUnits(qint64(RoundedToEven(Wide(units_) * first.units_ * second.units_, Wide(10000) * 10000)));
}

Money Money::DividedBy(Money divisor) const { return WithProductDividedBy({}, {}, divisor); }

Money Money::WithProductDividedBy(Money quantity, Money price, Money divisor) const
{
    if (divisor == Money{}) return {};
    const Wide sum = Wide(units_) * 10000 + Wide(quantity.units_) * price.units_;
    return FromUnits(qint64(RoundedToEven(divisor.units_ < 0 ? -sum : sum, std::abs(divisor.units_))));
}

Money Money::Rounded(int decimals) const
{
    return FromUnits(qint64(RoundedToEven(units_, UnitOf(decimals))) * UnitOf(decimals));
}

Money Money::WholeYuan() const
{
    const qint64 raised = units_ + 5000, below = raised % 10000;
    return FromUnits(raised - below - (below < 0 ? 10000 : 0));
}

Money Money::CutTo(int yuan) const { return FromUnits(units_ - units_ % (qint64(yuan) * 10000)); }

Money Money::InFen() const { return FromUnits(units_ - units_ % 100); }
