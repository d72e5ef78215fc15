#pragma once

#include "core/seen_row.h"
#include "rules/staff/administrator.h"

// c_czy: who may log in.
struct Operator {
    SeenRow row; // its code is the login number: four digits, typed; never changes
    QString name;
    QString password; // as typed, or its digest while it stays; empty: none
    SeenRow group;
    bool mayLogIn = true;
    Money waiverLimit;                // the most he may waive
    Rate lowestRate = Rate::Whole(1); // the lowest rate he may give: 0 any, 1 none
    QString remark;
    QString card; // logs him in on touch screens

    static Operator From(const Row &row);
    static QString LimitText(Rate lowestRate); // "不限" for 0

    // The first operator can't be deleted, whatever one's rights.
    bool IsBuiltIn() const { return row.code == "0001" || IsAdministrator(name); }
};

class Operators {
public:
    explicit Operators(Database &db) : db_(db) {}

    Rows List(const QString &group) const; // with the group's name
    bool IsCodeTaken(const QString &code) const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const Operator &who, const Operator &before = {}); // his code
    void Remove(const SeenRow &who);

    bool PasswordFits(const QString &code, const QString &typed) const;
    void ChangePassword(const QString &code, const QString &password);

private:
    Database &db_;
};
