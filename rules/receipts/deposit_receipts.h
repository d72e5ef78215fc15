#pragma once

#include "core/tdm.h"

enum class DepositKind { Goods, Belongings }; // kept for the next visit; kept while the guest is here

void PrintPrepaymentReceipt(tdm &dm, const QString &bill);
void PrintDepositReceipt(tdm &dm, DepositKind kind, const QString &number);
