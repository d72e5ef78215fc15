/*
 * Reads and stores the one row of c_xtxx that describes the house; Values pairs its fields with
 * their columns for both sides of a save.
 */
#include "rules/company.h"

#include "rules/setup_row.h"

namespace {

ColumnValues Values(const Company &company)
{
    return {{"xtxx_dwmc", company.name},
            {"xtxx_dwdh", company.phone},
            {"xtxx_dzxx", company.email},
            {"xtxx_lxdz", company.address}};
}

} // namespace

Company Company::Read(Sql &sql)
{
    const auto row = sql.First("select * from c_xtxx order by id limit 1");
    if (!row) return {};
    const auto text = [&](const char *column) { return row->Trimmed(column); };
    return {text("xtxx_dwmc"), text("xtxx_dwdh"), text("xtxx_dzxx"), text("xtxx_lxdz"), row->Id()};
}

void Company::Save(Transaction &change, const Company &before) const
{
    // The row is the one of before.id; the object's own id isn't looked at.
    SaveSetupRow(change, "c_xtxx", {{}, before.id}, Values(*this), Values(before));
}
