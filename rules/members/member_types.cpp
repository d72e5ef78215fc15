/*
 * Keeps the kinds of members and the discount and points plans tied to them. Saving and removing
 * go through the shared setup-row functions, each in its own transaction that takes effect with
 * Commit. A type that a member still has cannot be removed, and RefuseUsed holds that rule for
 * both the early question and the removal itself.
 */
#include "rules/members/member_types.h"

#include "rules/setup_row.h"

namespace {

void RefuseUsed(Sql &sql, const QString &code)
{
    if (sql.First("select 1 from c_hygl where m_lxbh = $1 limit 1", code))
        throw Error("该会员类型已经有会员在使用，不能被删除！");
}

ColumnValues Values(const MemberType &type)
{
    return {{"hyjb_mc", type.name},
            {"hyjb_yhfabh", type.discountPlan, "c_yhfa", "优惠方案"},
            {"hyjb_jffabh", type.pointsPlan, "c_hyjffa", "积分方案"}};
}

} // namespace

MemberType MemberType::From(const Row &row)
{
    return {SeenRow::From(row, "hyjb_bh"), row.Text("hyjb_mc"), {row.Text("hyjb_yhfabh")}, {row.Text("hyjb_jffabh")}};
}

Rows MemberTypes::List() const
{
    // An empty plan code shows a fixed text. A code whose plan is gone shows no name, since the
    // left join finds nothing.
    return db_.Query(
        "select c_hyjb.*, case hyjb_yhfabh when '' then '不参与优惠' else yhfa_mc end as yhfa_mc, "
        "case hyjb_jffabh when '' then '不参与积分' else hyjffa_mc end as hyjffa_mc from c_hyjb "
        "left join c_yhfa on yhfa_bh = hyjb_yhfabh left join c_hyjffa on hyjffa_bh = hyjb_jffabh order by c_hyjb.id");
}

Rows MemberTypes::DiscountPlansInUse() const
{
    return db_.Query("select id, yhfa_bh, yhfa_mc from c_yhfa where yhfa_sfjy = 0 order by id");
}

Rows MemberTypes::PointsPlansInUse() const
{
    // The flag runs the other way than for discount plans: here 0 means out of use, there
    // yhfa_sfjy = 0 means in use.
    return db_.Query("select id, hyjffa_bh, hyjffa_mc from c_hyjffa where hyjffa_zt <> 0 order by id");
}

bool MemberTypes::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_hyjb", name, exceptCode);
}

QString MemberTypes::Save(const MemberType &type, const MemberType &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_hyjb", type.row, Values(type), Values(before));
    change.Commit();
    return code;
}

// Holds no lock, so a member may get the type right after this answer. Remove therefore asks again
// within its transaction.
void MemberTypes::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void MemberTypes::Remove(const SeenRow &type)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_hyjb", type); // first: it waits for whoever is saving a member of this type
    // If this throws, Commit is not reached and the deletion above does not take effect.
    RefuseUsed(change, type.code);
    change.Commit();
}
