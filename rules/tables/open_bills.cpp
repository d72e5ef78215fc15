#include "rules/tables/open_bills.h"

OpenBill OpenBill::From(const Row &row)
{
    const auto text = [&](const char *column) { return row.Text(column).trimmed(); };
    return {
        .bkkd_bh = text("bkkd_bh"),
        .bkkd_ctqybh = text("bkkd_ctqybh"),
        .bkkd_ctbh = text("bkkd_ctbh"),
        .bkkd_bkrs = row.Int("bkkd_bkrs"),
        .bkkd_jdsj = text("bkkd_jdsj"),
        .bkkd_czy = text("bkkd_czy"),
        .bkkd_fwy = text("bkkd_fwy"),
        .bkkd_sfbd = text("bkkd_sfbd").isEmpty() ? "*" : text("bkkd_sfbd"),
        .bkkd_zdbh = text("bkkd_zdbh"),
        .bkkd_yjje = row.Amount("bkkd_yjje"),
        .bkkd_bz = text("bkkd_bz"),
        .bkkd_zctxlh = row.Int("bkkd_zctxlh"),
        .bkkd_zctmc = text("bkkd_zctmc"),
        .bkkd_yxygbh = text("bkkd_yxygbh"),
        .bkkd_yhfabh = text("bkkd_yhfabh"),
    };
}

std::optional<OpenBill> OpenBills::Find(const QString &number) const
{
    const auto row = db_.First("select * from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1", number);
    return row ? std::optional(OpenBill::From(*row)) : std::nullopt;
}

bool OpenBills::StillOpen(const QString &number, const QString &table, const QString &displayName) const
{
    return !db_.Query("select 1 from c_bkkd where bkkd_bh = $1 and bkkd_ctbh = $2 and bkkd_zctmc = $3 and bkkd_sfzd = 1", number, table, displayName).empty();
}

bool OpenBills::HasLines(const QString &number) const { return !db_.Query("select 1 from c_bkkdmx where bkkdmx_bh = $1 limit 1", number).empty(); }

void OpenBills::DropStrayLines() { db_.Execute("delete from c_bkkdmx where bkkdmx_bh = ''"); }
