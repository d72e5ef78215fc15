#include "rules/company.h"

Company Company::Read(Sql &sql)
{
    const auto row = sql.First("select * from c_xtxx order by id limit 1");
    if (!row) return {};
    const auto text = [&](const char *column) { return row->Trimmed(column); };
    return {text("xtxx_dwmc"), text("xtxx_dwdh"), text("xtxx_dzxx"), text("xtxx_lxdz")};
}

void Company::Save(Sql &sql) const
{
    sql.Execute("update c_xtxx set xtxx_dwmc = $1, xtxx_dwdh = $2, xtxx_dzxx = $3, xtxx_lxdz = $4", xtxx_dwmc,
                xtxx_dwdh, xtxx_dzxx, xtxx_lxdz);
}
