/*
 * Builds a Settlement from the open bills that belong together. The bills are read first with the
 * terms of their table types, then their lines, from which each bill's consumption is summed up;
 * make-up and service fee lines are put in front. The new settlement then gets its number, ways of
 * payment and prepayments, starts with the walk-in member, and has the discount plans of its
 * tables applied. Member can also be called on its own to read a member with the plans of his
 * type.
 */
#include "rules/settlement/settlement_loader.h"

#include "core/document_numbers.h"
#include "rules/chain/balance_age.h"
#include "rules/settlement/service_fee.h"

#include <map>

namespace {

// The open bills of the group, each with what its table's type asks for.
Rows OpenBillsOf(Database &db, const QString &bill)
{
    // The inner select gives a master number only if the bill has one and isn't marked '*';
    // otherwise it gives null and the bill is loaded alone. The left joins keep bills whose table
    // type has no fee or discount plan.
    return db.Query(
        "select c_bkkd.*, ctlx_zdxfje, ctlx_zdxflx, ctlx_yhfabh, yhfa_mc, fwffa_jflx, fwffa_jfje, fwffa_fdje, fwffa_jy "
        "from c_bkkd left join c_ctxx on ctxx_bh = bkkd_ctbh left join c_ctlx on ctlx_bh = ctxx_ctlxbh "
        "left join c_fwffa on fwffa_bh = ctlx_fwfabh left join c_yhfa on yhfa_bh = ctlx_yhfabh "
        "where bkkd_sfzd = 1 and (bkkd_bh = $1 or bkkd_zdbh = (select bkkd_zdbh from c_bkkd "
        "where bkkd_bh = $1 and bkkd_sfbd <> '*' and bkkd_zdbh <> '')) order by c_bkkd.id",
        bill);
}

// A member's card replaces the menu's standard price and its special ones. A market price, one that was typed and one
// that was agreed for a booking hold. Lines older than their member price go by the menu of today.
Rows LinesOf(Database &db, const QStringList &bills)
{
    // The order of the cases decides. A first price that is null makes the comparison null, so the
    // line goes on to the next case. A line at 38 with the standard price 38 and the member price
    // 32 gets 32; if it was typed down from 38 to 30, it gets null and the card leaves it alone.
    // In the last case a special's member price of 0 counts as none.
    return db.Query(
        "select c_bkkdmx.*, bkkd_bh, bkkd_zctmc, ctxx_bh, cpxl_mc, cpxl_ssdlbh, cpxx_sfcyzdxf, "
        "case when 1 in (bkkdmx_sfsjc, bkkdmx_sfxy) or bkkdmx_scdj <> bkkdmx_cpdj then null "
        "when bkkdmx_hydj is not null or bkkdmx_tjid is not null then bkkdmx_hydj "
        "when bkkdmx_cpdj = cdmx_cpbzdj then cdmx_cphydj "
        "else (select nullif(tjcp_hydj, 0) from c_tjcp where tjcp_cdbh = ctlx_cdbh and tjcp_cpbh = bkkdmx_cpbh "
        "and tjcp_bzdj = bkkdmx_cpdj order by id limit 1) end as member_price "
        "from c_bkkdmx join c_bkkd on bkkd_bh = bkkdmx_bh "
        "left join c_ctxx on ctxx_bh = bkkd_ctbh left join c_ctlx on ctlx_bh = ctxx_ctlxbh "
        "left join c_cdmx on cdmx_cdbh = ctlx_cdbh and cdmx_cpbh = bkkdmx_cpbh "
        "left join c_cpxx on cpxx_bh = bkkdmx_cpbh left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh "
        "where bkkdmx_bh = any($1::citext[]) order by c_bkkd.id, c_bkkdmx.id",
        bills);
}

// Hours are rounded down: from 18:00 to 20:59 it is 2. An arrival that can't be read or that lies
// in the future gives 0.
int WholeHours(const QString &arrival, const QDateTime &now)
{
    const auto came = QDateTime::fromString(arrival, "yyyy-MM-dd HH:mm");
    return came.isValid() ? int(std::max<qint64>(0, came.secsTo(now) / 3600)) : 0;
}

SettlementBill BillOf(const Row &row, const QDateTime &now)
{
    const auto text = [&](const char *column) { return row.Trimmed(column); };
    const int guests = row.Int("bkkd_bkrs");
    // With a minimum of 50 and 4 guests, type 1 asks for 200, the others for 50 on the whole bill.
    const bool isForEachGuest = row.Int("ctlx_zdxflx") == 1;
    return {.number = text("bkkd_bh"),
            .master = text("bkkd_zdbh"),
            .table = text("bkkd_ctbh"),
            .tableName = text("bkkd_zctmc"),
            .openedAt = text("bkkd_jdsj"),
            .guests = guests,
            .prepaid = row.Amount("bkkd_yjje"),
            .minimum = row.Amount("ctlx_zdxfje").Times(Quantity::Whole(isForEachGuest ? guests : 1)),
            .fee = {text("fwffa_jflx"), row.Amount("fwffa_jfje"), row.Amount("fwffa_fdje"), row.Flag("fwffa_jy")},
            .hours = WholeHours(text("bkkd_jdsj"), now)};
}

// What was promised at the table holds, also when the plan can't be chosen any more. One that is gone holds no more.
void ApplyPresetPlans(Database &db, Settlement &settlement, const Rows &tables)
{
    // A '*' on the bill is treated like no preset at all, so the plan of the table type applies.
    const auto presetFor = [](const Row &table) {
        const QString plan = table.Trimmed("bkkd_yhfabh");
        return plan == "*" ? QString() : plan;
    };
    QStringList presets;
    for (const Row &table : tables)
        if (const QString preset = presetFor(table); !preset.isEmpty()) presets << preset;
    // All presets are read in one go, before the loop applies them bill by bill.
    const std::vector<DiscountPlan> plans = DiscountPlan::Named(db, presets);

    for (const Row &table : tables) {
        const QString preset = presetFor(table), bill = table.Trimmed("bkkd_bh");
        // No preset, or one that is no longer found, leads to the plan of the table type. That one
        // is given by its code, and its name comes from the same row.
        if (const DiscountPlan *plan = preset.isEmpty() ? nullptr : FindPlan(plans, preset)) {
            settlement.ApplyDiscountPlan(*plan, bill);
        } else {
            settlement.NamePlan(table.Trimmed("yhfa_mc"));
            settlement.ApplyDiscountPlan(table.Text("ctlx_yhfabh"), bill);
        }
    }
}

} // namespace

std::optional<Settlement> SettlementLoader::Load(const QString &number, const QDateTime &now) const
{
    // The ways are asked for here but read only further down, after the other queries.
    const LaterRows ways = dm_.db.QueryLater(PaymentMethods::offeredQuestion, PaymentScope::Settlement);
    const Rows tables = OpenBillsOf(dm_.db, number);
    std::vector<SettlementBill> bills;
    QStringList numbers;
    for (const Row &table : tables) {
        bills.push_back(BillOf(table, now));
        numbers << bills.back().number;
    }
    // The bill asked for isn't open any more or doesn't exist. Case and outer blanks of the number
    // don't matter.
    if (!numbers.contains(number.trimmed(), Qt::CaseInsensitive)) return {};

    std::vector<SettlementLine> ordered, lines;
    for (const Row &row : LinesOf(dm_.db, numbers)) {
        const SettlementLine &line = ordered.emplace_back(SettlementLine::From(row));
        // bills and numbers were filled in the same loop, so a position in one is valid in the
        // other. With lines of 100 and 30, the second outside the minimum, consumption is 130 and
        // counted 100. The commit later compares this consumption with the database.
        SettlementBill &bill = bills[size_t(numbers.indexOf(line.bill))];
        bill.consumption += line.amount;
        if (!line.isOutsideMinimum) bill.counted += line.amount;
    }
    // Has to follow the loop above, as the make-up and the fee are worked out from finished bills.
    // Both lines are added whatever their amount is.
    for (const SettlementBill &bill : bills) {
        const auto add = [&](SettlementLine::Origin origin, Money amount) {
            SettlementLine line = SettlementLine::Added(origin, amount);
            line.bill = bill.number;
            line.table = bill.table;
            line.tableName = bill.tableName;
            line.operatorName = dm_.login.OperatorName;
            lines.push_back(line);
        };
        add(SettlementLine::MakeUp, bill.MakeUp({}));
        add(SettlementLine::ServiceFee, bill.Fee({}));
    }
    lines.insert(lines.end(), ordered.begin(), ordered.end());
    // Positions start at 1 and are given only after the lists are joined, so that they run through
    // the added and the ordered lines.
    for (size_t i = 0; i < lines.size(); ++i) lines[i].position = int(i) + 1;

    // bills and lines are moved away here and must not be used below; tables and numbers stay
    // usable. The function for rounding off holds a reference to the printer settings and reads
    // them when it is called, so the tdm must outlive the settlement.
    Settlement settlement(std::move(bills), std::move(lines), DiscountPlan::Usable(dm_.db, dm_.login.DiningSlotCode),
                          [&printer = dm_.printer] { return RoundOffSetting::Read(printer); });
    settlement.number = DocumentNumbers(dm_.db, dm_.login.OperatorCode).MakeDocNo("c_bkjz", "bkjz_bh");
    settlement.ways = PaymentMethods::OfferedIn(*ways);
    // Without a deposit there is nothing to look up, and the query is saved.
    if (settlement.Sums().deposit != Money{}) settlement.prepaid = Prepayment::Of(dm_.db, numbers);
    settlement.SelectMember(Member(SettlementMember::walkIn));
    ApplyPresetPlans(dm_.db, settlement, tables);
    return settlement;
}

// The walk-in guest is read from c_hygl like the others, so his row must exist too. A member whose
// type is missing is still found, with empty type name and plans.
SettlementMember SettlementLoader::Member(const QString &code) const
{
    const auto row = dm_.db.First("select m_bh, m_kh, m_mc, m_lxbh, m_knje, m_jf, hyjb_mc, hyjb_yhfabh, hyjb_jffabh, " +
                                      exchangedAt +
                                      " as exchanged "
                                      "from c_hygl left join c_hyjb on hyjb_bh = m_lxbh where m_bh = $1",
                                  code);
    if (!row) throw Error("该会员已经不存在，请重新选择！");
    const auto text = [&](const char *column) { return row->Trimmed(column); };
    SettlementMember member{.number = text("m_bh"),
                            .card = text("m_kh"),
                            .name = text("m_mc"),
                            .type = text("m_lxbh"),
                            .typeName = text("hyjb_mc"),
                            .balance = row->Amount("m_knje"),
                            .balanceAge = code == SettlementMember::walkIn ? "" : BalanceAge(row->Text("exchanged")),
                            .points = row->Quantity("m_jf"),
                            .discountPlan = text("hyjb_yhfabh")};
    // The points plan is looked up only if the member's type names one; otherwise it keeps its
    // default.
    if (const QString plan = text("hyjb_jffabh"); !plan.isEmpty()) member.pointsPlan = PointsPlans(dm_.db).InUse(plan);
    return member;
}
