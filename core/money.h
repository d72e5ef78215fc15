#pragma once

#include <QString>

#include <compare>
#include <optional>

// A number that is exact to four decimals, kept as a whole number of 1/10000. What it counts is its type, so that no
// rate can be added to a price or taken for one. Products and quotients are exact and rounded once to four decimals,
// halves to even; what is divided by 0 gives 0.
template <class Kind> class Decimal {
public:
    constexpr Decimal() = default;
    // Texts with more than four decimals are rounded, halves to even.
    explicit Decimal(const char *text);    // a constant: Money("12.50")
    explicit Decimal(const QString &text); // what the database gave
    static constexpr Kind Whole(qint64 number) { return FromUnits(number * 10000); }
    static constexpr Kind FromUnits(qint64 tenThousandths)
    {
        Kind made;
        made.units_ = tenThousandths;
        return made;
    }
    static std::optional<Kind> Parse(const QString &typed); // nothing when it is no number; "12." and ".5" are some

    constexpr qint64 Units() const { return units_; }
    QString Text() const;     // "12.50"
    QString Shortest() const; // "12.5"
    QString Exact() const;    // "12.5000", for the database

    Kind Rounded(int decimals) const;               // halves to even
    Kind InProportion(Kind part, Kind whole) const; // this × part ÷ whole
    // What a field or box for any number has read, as what it counts.
    template <class Other> constexpr Other As() const { return Other::FromUnits(units_); }

    constexpr Kind operator-() const { return FromUnits(-units_); }
    constexpr Kind operator+(Kind other) const { return FromUnits(units_ + other.units_); }
    constexpr Kind operator-(Kind other) const { return FromUnits(units_ - other.units_); }
    constexpr Kind &operator+=(Kind other) { return static_cast<Kind &>(*this) = *this + other; }
    constexpr Kind &operator-=(Kind other) { return static_cast<Kind &>(*this) = *this - other; }
    constexpr auto operator<=>(const Decimal &) const = default;

private:
    qint64 units_ = 0;
};

// How many or how much of something: portions, goods, minutes, days, points.
class Quantity : public Decimal<Quantity> {
public:
    using Decimal::Decimal;

    Quantity Times(Quantity each) const;
    Quantity DividedBy(Quantity divisor) const;
};

// What a price is multiplied by: 0.8 takes 20 % off.
class Rate : public Decimal<Rate> {
public:
    using Decimal::Decimal;
};

// An amount, or the price of one.
class Money : public Decimal<Money> {
public:
    using Decimal::Decimal;

    Money Times(Quantity count) const;
    Money Times(Rate rate) const;
    Money Times(Quantity count, Rate rate) const;
    Money DividedBy(Quantity count) const;
    Rate DividedBy(Money whole) const;
    // (this + quantity × price) ÷ divisor: an average over what was there and what came.
    Money WithProductDividedBy(Quantity quantity, Money price, Quantity divisor) const;

    Money WholeYuan() const;     // halves up: 12.50 → 13, -12.50 → -12
    Money CutTo(int yuan) const; // 128.60 cut to 10 → 120
    Money InFen() const;         // what can be paid of it: 80.145 → 80.14
};
