#pragma once

#include "core/seen_row.h"

// c_fkfs: the ways in which guests pay.
struct PaymentMethod {
    SeenRow row;          // new without an id
    QString fkfs_mc;      // name
    int fkfs_srlx = 0;    // 0 cash income, 1 other income
    QString fkfs_syfw;    // where it may be used: captions joined by ","
    int fkfs_xh = 0;      // display order
    QString fkfs_bz;      // remark
    bool fkfs_jy = false; // no longer in use

    static PaymentMethod From(const Row &row);
};

class PaymentMethods {
public:
    explicit PaymentMethods(Database &db) : db_(db) {}

    Rows List() const;
    void MustHaveRoom() const;                                                   // the tills know six tenders
    QString Save(const PaymentMethod &method, const PaymentMethod &before = {}); // its code
    void Remove(const SeenRow &method);

private:
    Database &db_;
};
