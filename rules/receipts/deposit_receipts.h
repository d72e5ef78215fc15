#pragma once

#include "core/tdm.h"

enum class DepositKind { Goods, Belongings }; // kept for the next visit; kept while the guest is here

// What a guest has left with the house, as its receipt tells it.
struct GuestDeposit {
    struct Item {
        QString name, unit;
        Quantity count;
        QString taker;
    };
    DepositKind kind;
    QString number, guest, locker, phone;
    QString since, until; // only goods have an end
    QString taker;        // the operator
    QString things;       // what the belongings are
    QString note;
    std::vector<Item> goods;

    QString KindName() const { return kind == DepositKind::Goods ? "商品寄存" : "随身物品寄存"; }
};

ReportData DepositTemplate(tdm &dm, const GuestDeposit &deposit);

// On the receipt printer where bills are printed there, else in their template's preview.
void PrintPrepaymentReceipt(tdm &dm, const QString &bill);
void PrintDepositReceipt(tdm &dm, DepositKind kind, const QString &number);
