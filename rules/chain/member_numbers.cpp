/*
 * Gathers member numbers from five tables; a number may appear in it repeatedly.
 */
#include "rules/chain/member_numbers.h"

const QString usedMemberNumbers =
    "(select m_bh from c_hygl union all select bkjz_hybh from c_bkjz union all select hybd_hybh from c_hybd "
    "union all select hysc_hybh from c_hysc union all select hyjz_hybh from c_hyjz) used";
