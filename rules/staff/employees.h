#pragma once

#include "core/seen_row.h"

// c_ygxx: who works here.
struct Employee {
    SeenRow row;                                               // its code is the staff number, typed; new without an id
    QString ygxx_mc;                                           // name
    SeenRow ygxx_yglxbh;                                       // type
    SeenRow ygxx_ygbmbh;                                       // department
    QString ygxx_gzzt = "正常";                                // at work unless "停用"
    QString ygxx_zw;                                           // position
    QString ygxx_xb = "男";                                    // sex, "男" or "女"
    QString ygxx_csrq;                                         // birthday, "yyyy-mm-dd"
    QString ygxx_sfzh;                                         // identity card
    QString ygxx_lxdh;                                         // phone
    QString ygxx_lxdz;                                         // address
    QString ygxx_bz;                                           // remark
    bool ygxx_sycy = true, ygxx_sykf = true, ygxx_syxy = true; // serves catering, rooms, leisure

    static Employee From(const Row &row);
};

class Employees {
public:
    explicit Employees(Database &db) : db_(db) {}

    Rows ServingGuests() const; // who may be named at a table or a dish, by staff number

    Rows List() const; // with the names of type and department
    bool IsNumberTaken(const QString &number) const;
    bool IsNameTaken(const QString &name, const QString &exceptNumber) const;
    QString Save(const Employee &employee, const Employee &before = {}); // his number
    void Remove(const SeenRow &employee);

private:
    Database &db_;
};
