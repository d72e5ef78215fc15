#pragma once

#include "core/database.h"

// c_xtxx: the house itself, as its bills and receipts name it.
struct Company {
    QString name;
    QString phone;
    QString email;
    QString address;
    qint64 id = 0;

    static Company Read(Sql &sql);
    void Save(Transaction &change, const Company &before) const; // what was changed since `before`
};
