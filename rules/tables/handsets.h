#pragma once

#include "core/seen_row.h"

// c_dcbsz: a device on which waiters take orders. The service that talks to it is another program.
struct Handset {
    enum Role { Serves, Sells, Orders }; // what the waiter counts as who opens a table on it

    SeenRow row; // its code is its own number, which is typed; new without an id
    QString factoryNumber;
    QString base; // id of its base station; empty when that is gone
    SeenRow operatingPoint;
    QString remark;
    QString roles = "100"; // "1" or "0" for each role

    static Handset From(const Row &row);
    bool Has(Role role) const { return roles.mid(role, 1) == "1"; }
    QString RolesInWords() const;
};

class Handsets {
public:
    explicit Handsets(Database &db) : db_(db) {}

    Rows List() const; // with base, its description jzsz_bz, and yyzd_mc
    Rows Points() const;
    bool IsNumberTaken(const QString &number) const;
    bool IsFactoryNumberTaken(const QString &factoryNumber, const QString &exceptNumber) const;
    QString Save(const Handset &handset, const Handset &before = {}); // its number
    void Remove(const SeenRow &handset);

private:
    Database &db_;
};
