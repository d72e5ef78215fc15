#pragma once

#include "core/database.h"

// c_xtxx: the house itself, as its bills and receipts name it.
struct Company {
    QString xtxx_dwmc; // name
    QString xtxx_dwdh; // telephone
    QString xtxx_dzxx; // e-mail
    QString xtxx_lxdz; // address
    qint64 id = 0;

    static Company Read(Sql &sql);
    void Save(Transaction &change, const Company &before) const; // what was changed since `before`
};
