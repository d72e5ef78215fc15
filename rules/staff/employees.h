#pragma once

#include "core/seen_row.h"

// c_ygxx: who works here.
struct Employee {
    SeenRow row; // its code is the staff number, typed; new without an id
    QString name;
    SeenRow type;
    SeenRow department;
    QString state = "正常"; // at work unless "停用"
    QString position;
    QString sex = "男";
    QString birthday; // "yyyy-mm-dd"
    QString identityCard;
    QString phone;
    QString address;
    QString remark;
    bool servesCatering = true, servesRooms = true, servesLeisure = true;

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
