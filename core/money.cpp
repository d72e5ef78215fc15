/*
 * Does fixed-point arithmetic on 64-bit counts of 1/10000. Products and quotients are formed in
 * 128 bits and rounded once, by Quotient; reading and writing texts have roundings of their own.
 * Constants of the usual shape take the fast way through PlainUnits, other texts the regular
 * expression in Parse.
 */
#include "core/money.h"

#include "core/error.h"

#include <QRegularExpression>

namespace {

using Wide = __int128;
constexpr Wide one = 10000;

// Rounded halves to even; 0 when there is nothing to divide by.
qint64 Quotient(Wide value, Wide unit)
{
    if (unit == 0) return 0;
    if (unit < 0) return Quotient(-value, -unit);
    // The division drops the fraction: 35 / 10 gives 3, rest 5, and this tie goes to 4 because 3
    // is odd, while 25 / 10 stays 2.
    const Wide whole = value / unit, rest = value % unit, twice = (rest < 0 ? -rest : rest) * 2;
    const bool away = twice > unit || (twice == unit && whole % 2 != 0);
    if (!away) return qint64(whole);
    // The sign is taken from the value, as `whole` is 0 for -7 / 10, which must become -1.
    return qint64(value < 0 ? whole - 1 : whole + 1);
}

// The last digit of a number with these decimals, in 1/10000.
qint64 UnitOf(int decimals)
{
    qint64 unit = 1;
    for (int i = 4; i > decimals; --i) unit *= 10;
    return unit;
}

QString TextOf(qint64 units, int decimals)
{
    const qint64 unit = UnitOf(decimals);
    // Halves go away from zero here: 0.1250 is written as 0.13, though Rounded(2) makes it 0.12.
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
    // Fourteen digits times 10000 still fit into 64 bits.
    constexpr int mostDigits = 14;
    const bool isNegative = *text == '-';
    const char *first = text + isNegative, *next = first;
    qint64 units = 0;
    for (; *next >= '0' && *next <= '9' && next - first < mostDigits; ++next)
        units = units * 10 + (*next - '0') * 10000;
    if (next == first) return {};
    if (*next == '.') {
        ++next;
        // Once `unit` is 0, zeros alone are passed over; another digit ends the loop and leaves
        // the rounding to Parse.
        for (int unit = 1000; *next == '0' || (unit > 0 && *next > '0' && *next <= '9'); ++next, unit /= 10)
            units += (*next - '0') * unit;
    }
    if (*next != '\0') return {};
    return isNegative ? -units : units;
}

} // namespace

template <class Kind> Decimal<Kind>::Decimal(const char *text)
{
    const auto units = PlainUnits(text);
    units_ = units ? *units : Decimal(QString::fromLatin1(text)).units_;
}

template <class Kind> Decimal<Kind>::Decimal(const QString &text)
{
    const auto read = Parse(text);
    if (!read) throw Error("“" + text + "”不是有效的数字！");
    units_ = read->Units();
}

template <class Kind> std::optional<Kind> Decimal<Kind>::Parse(const QString &typed)
{
    static const QRegularExpression shape(R"(^\s*([+-]?)(\d{0,14})(?:\.(\d{0,4})(\d*?)0*)?\s*$)");
    const auto match = shape.match(typed);
    const QString whole = match.captured(2), decimals = match.captured(3), rest = match.captured(4);
    if (whole.isEmpty() && decimals.isEmpty()) return {};
    qint64 units = (whole + decimals.leftJustified(4, '0')).toLongLong();
    // `rest` has lost its trailing zeros, so it can be compared as text: "49" is less than half,
    // "5" exactly half, "51" more. Thus 0.00025 gives 2 units and 0.00035 gives 4.
    if (rest > "5" || (rest == "5" && units % 2 != 0)) ++units;
    return FromUnits(match.captured(1) == "-" ? -units : units);
}

template <class Kind> QString Decimal<Kind>::Text() const { return TextOf(units_, 2); }

template <class Kind> QString Decimal<Kind>::Exact() const { return TextOf(units_, 4); }

template <class Kind> QString Decimal<Kind>::Shortest() const
{
    // Exact() writes a decimal point, which keeps the loop away from the zeros of 100.
    QString text = Exact();
    while (text.endsWith('0')) text.chop(1);
    if (text.endsWith('.')) text.chop(1);
    return text;
}

template <class Kind> Kind Decimal<Kind>::Rounded(int decimals) const
{
    return FromUnits(Quotient(units_, UnitOf(decimals)) * UnitOf(decimals));
}

template <class Kind> Kind Decimal<Kind>::InProportion(Kind part, Kind whole) const
{
    return FromUnits(Quotient(Wide(units_) * part.Units(), whole.Units()));
}

// The members defined in this file exist for the kinds named here; a new kind needs its own line,
// or linking fails.
template class Decimal<Money>;
template class Decimal<Quantity>;
template class Decimal<Rate>;

Quantity Quantity::Times(Quantity each) const { return FromUnits(Quotient(Wide(Units()) * each.Units(), one)); }

Quantity Quantity::DividedBy(Quantity divisor) const { return FromUnits(Quotient(Units() * one, divisor.Units())); }

Money Money::Times(Quantity count) const { return FromUnits(Quotient(Wide(Units()) * count.Units(), one)); }

Money Money::Times(Rate rate) const { return FromUnits(Quotient(Wide(Units()) * rate.Units(), one)); }

Money Money::Times(Quantity count, Rate rate) const
{
    // Three factors carry 10000 three times, so it is divided out twice, in one rounding.
    return FromUnits(Quotient(Wide(Units()) * count.Units() * rate.Units(), one * one));
}

Money Money::DividedBy(Quantity count) const { return FromUnits(Quotient(Units() * one, count.Units())); }

Rate Money::DividedBy(Money whole) const { return Rate::FromUnits(Quotient(Units() * one, whole.Units())); }

Money Money::WithProductDividedBy(Quantity quantity, Money price, Quantity divisor) const
{
    // The amount is scaled up to match the product, which carries 10000 twice.
    return FromUnits(Quotient(Units() * one + Wide(quantity.Units()) * price.Units(), divisor.Units()));
}

Money Money::WholeYuan() const
{
    const qint64 raised = Units() + 5000, below = raised % 10000;
    // A remainder below 0 means that taking it off went up, so one more yuan is taken: -12.60 is
    // raised to -12.10 and ends at -13.
    return FromUnits(raised - below - (below < 0 ? 10000 : 0));
}

// Cuts towards zero; `yuan` must not be 0.
Money Money::CutTo(int yuan) const { return FromUnits(Units() - Units() % (qint64(yuan) * 10000)); }

Money Money::InFen() const { return FromUnits(Units() - Units() % 100); }
