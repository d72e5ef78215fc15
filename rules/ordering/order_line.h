#pragma once

#include "core/database.h"

#include <QJsonObject>

// Serving states, in the order of their numbers.
enum class ServingState { Held, Started, AtOnce, Urgent, Missing, Made, Served, Returned };

QString ServingStateName(ServingState state); // "叫起" …

std::optional<Money> AmountIfAny(const Row &row, const char *column); // nothing when it is null

// What kind of line it is.
enum class LineKind { Normal, Return, Gift };

// c_bkkdmx: a line of a bill, saved or still on the ordering screen. The table's columns are named "bkkdmx_" and this;
// a new one also takes its place in ForEachColumn.
struct OrderLine {
    std::optional<qint64> id; // nothing until it is saved
    int autoid = 0;           // its number in the order on the screen
    QString bh;               // bill
    QString kssj;             // ordered at
    QString cpbh;             // dish; empty on a temporary one
    QString cpjm;             // mnemonic
    QString cpmc;             // name
    QString cpxlbh;           // small category
    QString cpdw;             // unit
    Money cpsl;               // quantity; below 0 on a return
    bool cpsfdz = false;      // discounted
    ServingState cpzt = ServingState::Held;
    LineKind cpywzt = LineKind::Normal;
    Money cpdj;                    // unit price
    std::optional<Money> scdj;     // the one that it was first saved with; nothing: still the same
    Money dzxx;                    // lowest rate that the operator who lowered it may give; 0 = any
    Money cpdzl = Money::Whole(1); // discount rate; 1 = none
    Money cpdzdj;                  // discounted unit price
    Money cpzje;                   // amount; 0 on a gift
    Money cpcb;                    // cost price
    QString yy;                    // reason of a return or gift
    QString jdr;                   // employee who took the order,
    qint64 jdrid = 0;              // and his id
    QString czy;                   // operator
    bool sflsc = false;            // temporary dish
    bool sftc = false;             // set menu
    QString tcbh, tcmc;            // its code and name, on lines that the system added
    bool sfzdjd = false;           // added by the system,
    bool isBooked = false;         // because it was ordered with the booking
    bool sfsjc = false;            // market price
    bool sfxy = false;             // its price was agreed when it was booked
    QString bz;                    // cooking requests
    int cccs = 0;                  // hurries
    bool sfxycz = false;           // to be weighed
    bool sfycz = false;            // has been weighed
    Money qtfy;                    // other fee
    Money cphcsl;                  // quantity that still counts for serving and returns
    qint64 tcmid = 0;              // on a return: id of the returned line

    // Only on the screen:
    QString cpxlmc;       // name of the small category
    QString cptxm;        // barcode
    bool sfdytcd = false; // the kitchen gets a return ticket when it is saved,
    bool sfdyccd = false; // or a hurry ticket

    // A dish as it is ordered, at a price. `dish` is its row of c_cpxx, with cpxl_mc.
    static OrderLine Of(const Row &dish, Money quantity, Money price);
    static OrderLine From(const Row &row); // of c_bkkdmx, with cpxl_mc and cpxx_txm
    QJsonObject Columns() const;           // as the table holds them, without the id

    bool IsSaved() const { return id.has_value(); }
    bool IsReturn() const { return cpywzt == LineKind::Return; }
    bool IsGift() const { return cpywzt == LineKind::Gift; }
    Money ReturnedQuantity() const { return IsReturn() ? Money{} : cpsl - cphcsl; }
    bool CanChangeQuantity() const { return !IsSaved() && !sftc && !IsReturn(); }
    bool IsToBeWeighed() const { return sfxycz && !sfycz && !sftc && cphcsl > Money{}; }
    bool CanBeWeighed() const { return sfxycz && !sftc && IsSaved() && cphcsl != Money{}; }
    bool IsFoundBy(const QString &text) const; // part of its name, mnemonic, code or barcode
};
