#pragma once

#include "core/date_range.h"
#include "core/seen_row.h"
#include "core/tdm.h"

// c_jcls: what a guest leaves with the house while he is here.
struct Belongings {
    QString locker;
    QString guest;
    QString phone;
    QString description;
    QString note;
};

// c_jcsp: goods that are kept for his next visits.
struct KeptGoods {
    QString locker;
    QString guest;
    QString phone;
    QString lastDay; // empty: none
    QString note;

    struct Line { // c_jcspmx
        QString name, unit;
        Quantity quantity;
    };
    std::vector<Line> lines;
};

// What guests leave with the house. Every change is stored with its row in the log.
class GuestDeposits {
public:
    explicit GuestDeposits(tdm &dm) : dm_(dm) {}

    enum class BelongingsState { Any, Held, HandedOut };
    Rows FindBelongings(const DateRange &days, BelongingsState state, const QString &text) const; // the newest first
    QString Keep(const Belongings &things);                                                       // answers the number
    // Refuses those that were there when the list was read, and that another station has handed out since.
    void HandOut(const Row &things, const QString &note);
    void RemoveBelongings(const SeenRow &things);

    enum class GoodsState { Any, SomeUsedUp, SomeLeft, EndsInAWeek };
    Rows FindGoods(const DateRange &days, GoodsState state, const QString &text) const;
    Rows LinesOf(const QString &number) const;
    Rows TakeOutsOf(const QString &number) const; // the newest first
    Rows Catalogue() const;                       // what can be kept: c_cpxx
    QString Keep(const KeptGoods &goods);
    void TakeOut(const Row &line, Quantity quantity, const QString &note); // throws when less is left by now
    void RemoveGoods(const SeenRow &goods);

private:
    tdm &dm_;
};
