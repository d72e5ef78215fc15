#pragma once

#include "core/database.h"

// What is asked before a settlement is reversed.
inline QString ReversalQuestion(Database &db, const QString &number)
{
    return db.Value("select concat('餐台[', btrim(bkjz_ctmclb), ']，应收金额', round(bkjz_ysje + bkjz_yjje, 2), "
                    "'元。<br>确定对账单[', bkjz_bh, ']进行反结账吗？') from c_bkjz where bkjz_bh = $1",
                    number);
}
