#pragma once

#include "core/database.h"

// c_tjcp: what a dish of a menu costs on some days, and how much of it there is.
struct SpecialPrice {
    QString id;                   // empty while it is new
    QString tjcp_cdbh, tjcp_cpbh; // menu and dish
    Money tjcp_bzdj, tjcp_hydj;   // for all guests, and for members
    QString tjcp_sdbh = "*";      // only in this meal period; "*" in all
    Money tjcp_txgsl, tjcp_zxgsl; // portions a day and a table; 0 = any number
    QString tjcp_xq;              // digits of its weekdays

    static SpecialPrice From(const Row &row);
};

// The weekdays in the order in which they are stored and shown.
inline const QString weekdayDigits = "7123456";
QString WeekdayNames(const QString &digits); // "73": "日三"

class SpecialPriceSetup {
public:
    explicit SpecialPriceSetup(Database &db) : db_(db) {}

    Rows List(const QString &menu = {})
        const; // of all menus or one; with cd_mc, period, and the dish's name, mnemonic and own prices
    QString Save(const SpecialPrice &price); // its id; menu and dish of a stored one stay
    void Remove(qint64 id);
    void RemoveAll(const QString &menu);

private:
    Database &db_;
};
