#pragma once

#include <QString>

#include <compare>
#include <optional>

// An amount of money or a quantity: exact to four decimals, kept as a whole number of 1/10000.
class Money {
public:
    constexpr Money() = default;
    // Texts with more than four decimals are rounded, halves to even.
    explicit Money(const char *text);    // a constant: Money("12.50")
    explicit Money(const QString &text); // what the database gave
    static constexpr Money Whole(qint64 yuan) { return FromUnits(yuan * 10000); }
    static constexpr Money FromUnits(qint64 tenThousandths)
    {
        Money m;
        m.units_ = tenThousandths;
        return m;
    }
    static std::optional<Money> Parse(const QString &typed); // nothing when it is no number; "12." and ".5" are some

    constexpr qint64 Units() const { return units_; }
    QString Text() const;     // "12.50"
    QString Shortest() const; // "12.5"
    QString Exact() const;    // "12.5000", for the database

    // Exact products, rounded once to four decimals, halves to even.
    Money Times(Money factor) const;
    Money Times(Money first, Money second) const;
    Money DividedBy(Money divisor) const; // rounded the same way; 0 when there is nothing to divide by
    Money Rounded(int decimals) const;    // halves to even
    // (this + quantity × price) ÷ divisor, rounded only at the end: an average over what was there and what came.
    Money WithProductDividedBy(Money quantity, Money price, Money divisor) const;
    Money WholeYuan() const;     // halves up: 12.50 → 13, -12.50 → -12
    Money CutTo(int yuan) const; // 128.60 cut to 10 → 120
    Money InFen() const;         // what can be paid of it: 80.145 → 80.14

    constexpr Money operator-() const { return FromUnits(-units_); }
    constexpr Money operator+(Money other) const { return FromUnits(units_ + other.units_); }
    constexpr Money operator-(Money other) const { return FromUnits(units_ - other.units_); }
    constexpr Money &operator+=(Money other) { return *this = *this + other; }
    constexpr Money &operator-=(Money other) { return *this = *this - other; }
    constexpr auto operator<=>(const Money &) const = default;

private:
    qint64 units_ = 0;
};
