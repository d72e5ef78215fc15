/*
 * Checks a restaurant's database against itself. A rule pairs two SELECTs of keys and amounts;
 * SumsOf adds up both sides per key and returns the keys that differ. Disagreements takes the
 * rules that RulesOf picks by book and turns differences into sentences. CarryForward stores the
 * present differences of the running books, and later calls of Disagreements add them to the due
 * side. On request, WrongReports also compares the totals of reports with sums taken straight from
 * the tables.
 */
#include "tests/support/books.h"

#include "rules/reports/period_reports.h"
#include "rules/reports/sales_reports.h"
#include "rules/reports/table_reports.h"

namespace {

constexpr int mostLinesOfARule = 10;

// The due side of rules that only list violations: it adds 0, so a key is reported as soon as its
// found sum isn't 0.
const QString nothing = "select '', 0";

// Two statements that answer rows of a key and an amount. For each key their sums are equal.
struct Rule {
    // One bit of Books::Book, which RulesOf tests against the wanted set.
    int book;
    QString words; // {key}, {found} and {due} are filled in
    QString found;
    QString due = nothing;
    // The largest difference that Disagreements lets pass. CarryForward doesn't look at it and
    // stores smaller differences too.
    Money rounding = {};
    // Gets the key as $1, and is asked only about carried keys that neither side lists any more.
    // Without it such a key is dropped silently.
    QString owner = {}; // finds who still has what {key} names, so that it can't just be gone
};

// A product as Money rounds it: halves to even.
QString Rounded(const QString &product)
{
    // PostgreSQL rounds numeric halves away from zero, so 0.0001 is taken back where the fourth
    // decimal was even before an exact half: 0.00025 becomes 0.0003 and then 0.0002, while 0.00035
    // stays at 0.0004. The sign makes it work for negative amounts. The text is pasted in front of
    // `* 10000`, so it must be a product; of a sum only the last term would be multiplied.
    return QString("(round(%1, 4) - (abs(mod(%1 * 10000, 2)) = 0.5)::integer * sign(%1) * 0.0001)").arg(product);
}

// This and the next text follow a select list and end inside a where clause, so a rule can append
// further conditions with `and`.
const QString settledBills = " from c_bkkd where bkkd_sfzd = 0";
const QString settledLines = " from c_bkkdmx join c_bkkd on bkkd_bh = bkkdmx_bh where bkkd_sfzd = 0";
const QString fee = Rounded("bkkd_fwf * bkkd_fwfdzl"), makeUp = Rounded("bkkd_zdxfbzje * bkkd_zdxfbzdzl");
// Parts of set menus count like dishes ordered alone. The line of the set menu itself is in the
// first half too, under its own dish number.
const QString madeDishes = "(select bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpsl from c_bkkdmx union all "
                           "select bkkdtc_bh, bkkdtc_tccpbh, bkkdtc_tccpsl from c_bkkdtc) made (bill, dish, quantity)";

// Stock is due as the documents' quantities, with kinds 6 to 11 taken off, less the goods of open
// bills: 10 in, 3 out and 2 on an open bill leave 5. Goods of settled bills aren't taken off
// there, because the consumption documents hold them, which the fourth rule checks. Where only
// existence matters, both sides say 1 per key, and `distinct` keeps a document with three lines
// from counting as 3.
std::vector<Rule> StockRules()
{
    // The parts must stand in the same order as in the key of the consumption documents. The left
    // join and `is distinct from 1` also keep goods whose bill is gone; concat_ws then skips the
    // missing settlement number, so they get a shorter key and show up as a difference.
    const QString use = "concat_ws('/', bkkd_jzdbh, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlcbj)";
    return {
        {Books::Stock,
         "The stock of {key} is {found}, but its documents and the open bills say {due}.",
         "select kc_ckbh || '/' || kc_spbh, kc_sl from s_kc",
         "select djmx_ckbh || '/' || djmx_spbh, case when djmx_lx between 6 and 11 then -djmx_zsl else djmx_zsl end "
         "from s_djmx union all select bkkdwl_ckbh || '/' || bkkdwl_wlbh, -bkkdwl_wlsl from c_bkkdwl "
         "join c_bkkd on bkkd_bh = bkkdwl_bh where bkkd_sfzd = 1",
         {},
         "select from s_ckxx, s_spxx where ckxx_bh || '/' || spxx_bh = $1"},
        {Books::Stock, "Stock document {key} has a head without lines, or lines without a head.",
         "select djxx_bh, 1 from s_djxx", "select distinct djmx_bh, 1 from s_djmx"},
        {Books::Stock, "Stock document {key} is over {found}, but its lines are over {due}.",
         // Opening balances and counts name no amount.
         "select djxx_bh, djxx_yfje from s_djxx where djxx_lx not in (0, 5, 10)",
         "select djmx_bh, djmx_zje from s_djmx where djmx_lx not in (0, 5, 10, 12)"},
        {Books::Stock, "The consumption documents of {key} hold {found}, but the settled bills used {due}.",
         "select concat_ws('/', djxx_jzdbh, djxx_ywdwbh, djmx_ckbh, djmx_spbh, djmx_cb), djmx_zsl from s_djmx "
         "join s_djxx on djxx_bh = djmx_bh where djxx_jzdbh <> ''",
         "select " + use +
             ", bkkdwl_wlsl from c_bkkdwl left join c_bkkd on bkkd_bh = bkkdwl_bh where bkkd_sfzd is distinct from 1"},
        {Books::Recipes, "Bill and goods {key}: {found} are used, but the recipes say {due}.",
         "select bkkdwl_bh || '/' || bkkdwl_wlbh, bkkdwl_wlsl from c_bkkdwl",
         "select bill || '/' || cpcf_cfbh, quantity * cpcf_cfsl from " + madeDishes +
             " join c_cpcf on cpcf_cpbh = dish and cpcf_cflx = 0",
         Money("0.001")},
    };
}

// Movements are signed so that they add up to what the member's row holds: 100 paid in and 30 paid
// by card must leave 70. The counter rule is different: bills only tell what was used, so its due
// side is negative for used portions until CarryForward has supplied what the cards held. The
// bills' card kind is one higher than the cards' own, since 0 there means that no card was used.
std::vector<Rule> MemberRules()
{
    // Closes the parenthesis that a rule opens with `select * from (`, and drops movements of
    // members who have no row in c_hygl. Their sums would otherwise stand against a found side of
    // 0 and be reported.
    const QString ofLivingMembers = ") moved (member, amount) where member in (select m_bh from c_hygl)";
    return {
        {Books::Members, "The balance of member {key} is {found}, but his movements say {due}.",
         "select m_bh, m_knje from c_hygl",
         "select * from (select hycz_hybh, hycz_sjcrje from c_hyczjl union all select bkjz_hybh, -bkjz_czkfk "
         "from c_bkjz union all select hyfk_hybh, -hyfk_czkfk from c_hyfk union all select hyjz_hybh, hyjz_knje "
         "from c_hyjz" +
             ofLivingMembers},
        {Books::Members, "Member {key} has spent {found}, but his settlements say {due}.",
         "select m_bh, m_xfje from c_hygl",
         "select * from (select bkjz_hybh, bkjz_yjje + bkjz_ssje + bkjz_cskcje from c_bkjz union all "
         "select hyjz_hybh, hyjz_xfje from c_hyjz" +
             ofLivingMembers},
        {Books::Members, "Member {key} has {found} points, but his movements say {due}.",
         "select m_bh, m_jf from c_hygl",
         "select * from (select hyjfjl_hybh, hyjfjl_jfzj - hyjfjl_jfjs from c_hyjfjl union all "
         "select bkjz_hybh, bkjz_hybcjf from c_bkjz union all select hyfk_hybh, hyfk_bcjf from c_hyfk union all "
         "select hyjz_hybh, hyjz_jf from c_hyjz" +
             ofLivingMembers},
        {Books::Members, "The card of member {key} is overdrawn: {found}.",
         "select m_bh, m_knje from c_hygl where m_knje < 0"},
        {Books::Members, "Transfers have moved {found} for member {key}, but their records say {due}.",
         "select hycz_hybh, hycz_sjcrje from c_hyczjl where hycz_lx in ('转账扣除', '转账增加')",
         "select * from (select hyzz_hybh, -hyzz_zrje from c_hyzz union all select hyzz_zrhybh, hyzz_zrje from c_hyzz" +
             ofLivingMembers},
        {Books::Counters,
         "Member, dish and kind {key}: {found} are left on the cards, but the bills say {due}.",
         "select concat_ws('/', hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_lx), hyjcjl_xcxssl from c_hyjcjl",
         "select concat_ws('/', bkkd_hybh, bkkdmx_cpbh, bkkdmx_hykkclx - 1), -bkkdmx_hykkcsl" + settledLines +
             " and bkkdmx_hykkclx > 0",
         {},
         "select from c_hygl where m_bh = split_part($1, '/', 1)"},
    };
}

// Many rules compare columns of the same settlement, others compare it with its bills and lines. A
// settled line with bkkdmx_cpywzt 2 has no row on the due side of the price rule, so its stored
// amount must be 0. The last rule takes the least of 0 and several amounts: with 5 and -2 it finds
// -2, which is reported, and without negative ones it finds 0, which isn't.
std::vector<Rule> SettlementRules()
{
    const auto of = [](const QString &amount) { return "select bkjz_bh, " + amount + " from c_bkjz"; };
    // The key is the settlement's number and not the bill's, so the lines of all bills that were
    // settled together add up to one sum.
    const auto lines = [](const QString &amount) { return "select bkkd_jzdbh, " + amount + settledLines; };
    const auto bills = [](const QString &amount) { return "select bkkd_jzdbh, " + amount + settledBills; };
    return {
        {Books::Bills, "Settlement {key} has no bill, or its bills have no settlement.", of("1"),
         "select distinct bkkd_jzdbh, 1" + settledBills},
        {Books::Bills, "Settled line {key} is over {found}, but price, quantity and rate give {due}.",
         "select c_bkkdmx.id, bkkdmx_cpzje" + settledLines,
         "select c_bkkdmx.id, " + Rounded("bkkdmx_cpdj * bkkdmx_cpsl * bkkdmx_cpdzl") + settledLines +
             " and bkkdmx_cpywzt <> 2"},
        {Books::Bills, "Settlement {key} is over {found} at full prices, but its bills are over {due}.",
         of("bkjz_xfzje"),
         lines(Rounded("bkkdmx_cpdj * bkkdmx_cpsl")) + " union all " + bills("bkkd_fwf + bkkd_zdxfbzje")},
        {Books::Bills, "Settlement {key} is over {found} after discounts, but its bills are over {due}.",
         of("bkjz_xfzje - bkjz_zkyhje"), lines("bkkdmx_cpzje") + " union all " + bills(fee + " + " + makeUp)},
        {Books::Bills, "Settlement {key} has a service fee of {found}, but its bills have {due}.", of("bkjz_fwfzje"),
         bills(fee)},
        {Books::Bills, "Settlement {key} makes up {found} to the minimum, but its bills {due}.", of("bkjz_zdxfbzje"),
         bills(makeUp)},
        {Books::Bills, "Settlement {key} uses deposits of {found}, but its bills hold {due}.", of("bkjz_yjje"),
         bills("bkkd_yjje")},
        {Books::Bills, "Cards cover {found} of settlement {key}, but {due} of its lines.", of("bkjz_cskcje"),
         lines("bkkdmx_hykkcje")},
        {Books::Bills, "The discounts of settlement {key} are {found}, but add up to {due}.", of("bkjz_yhzje"),
         of("bkjz_zkyhje + bkjz_mdyhje + bkjz_mlyhje")},
        {Books::Bills, "Settlement {key} asks for {found}, but deposits and discounts leave {due}.", of("bkjz_ysje"),
         of("bkjz_xfzje - bkjz_yjje - bkjz_yhzje")},
        {Books::Bills, "Settlement {key} has received {found}, but debt and cards leave {due}.", of("bkjz_ssje"),
         of("bkjz_ysje - bkjz_gzje - bkjz_cskcje")},
        {Books::Bills, "Settlement {key} has received {found}, but its tenders add up to {due}.", of("bkjz_ssje"),
         of("bkjz_xjfk + bkjz_czkfk + bkjz_yhkfk + bkjz_djqfk + bkjz_qtfk1 + bkjz_qtfk2 + bkjz_hkje")},
        {Books::Bills, "Settlement {key} pays out what never came in: {found}.",
         of("least(0, bkjz_ssje + bkjz_yjje, bkjz_zlje, bkjz_gzje, bkjz_mdyhje, bkjz_cskcje)")},
    };
}

// Repayments are checked in two directions: their shares against the settlements that they pay
// off, and their own totals against tenders and shares. Shares of a settlement without a row in
// c_bkjz are left out of the first rule, as nothing could match them. A settlement without shares
// must have 0 in bkjz_hkje.
std::vector<Rule> RepaymentRules()
{
    const auto of = [](const QString &amount) { return "select hyfk_bh, " + amount + " from c_hyfk"; };
    // A repayment can have several shares; they have its number as their key, so SumsOf adds them
    // up.
    const auto shares = [](const QString &amount) { return "select hyfkmx_bh, " + amount + " from c_hyfkmx"; };
    return {
        {Books::Bills, "{found} of settlement {key} count as repaid, but the repayments say {due}.",
         "select bkjz_bh, bkjz_hkje from c_bkjz",
         "select hyfkmx_jzdbh, hyfkmx_fkje from c_hyfkmx where hyfkmx_jzdbh in (select bkjz_bh from c_bkjz)"},
        {Books::Bills, "Repayment {key} is over {found}, but its tenders add up to {due}.", of("hyfk_fkzje"),
         of("hyfk_xjfk + hyfk_czkfk + hyfk_yhkfk + hyfk_djqfk + hyfk_qtfk1 + hyfk_qtfk2")},
        {Books::Bills, "Repayment {key} is over {found}, but its shares add up to {due}.", of("hyfk_fkzje"),
         shares("hyfkmx_fkje")},
        {Books::Bills, "Repayment {key} waives {found}, but its shares {due}.", of("hyfk_mdje"), shares("hyfkmx_mdje")},
        {Books::Bills, "Repayment {key} earns {found} points, but its shares {due}.", of("hyfk_bcjf"),
         shares("hyfkmx_hybcjf")},
    };
}

// Several of these rules have no due side and return just the violations. A group passes with one
// master and otherwise members: of three bills, one is 'M' and names itself, and two are 'D'. For
// returns, a line in state 1 counts towards the line that its bkkdmx_tcmid names, so 3 and -3
// pass, but 3 and -4 don't. On tickets the `n` flag lets ^ match at each line, so "@Rice 2" adds 2
// to Rice; set menus count there by their parts.
std::vector<Rule> BillRules()
{
    return {
        {Books::Bills, "Table {key} is occupied without guests, or has guests and isn't occupied.",
         "select ctxx_bh, 1 from c_ctxx where ctxx_ctzt = 1",
         "select distinct bkkd_ctbh, 1 from c_bkkd where bkkd_sfzd = 1"},
        {Books::Bills, "{found} bills are open under the name {key}.",
         "select bkkd_zctmc, count(*) from c_bkkd where bkkd_sfzd = 1 group by 1 having count(*) > 1"},
        {Books::Bills, "Bill {key} is open and names a settlement.",
         "select bkkd_bh, 1 from c_bkkd where bkkd_sfzd = 1 and bkkd_jzdbh <> ''"},
        {Books::Bills, "Bill {key} is gone, but has {found} lines.",
         "select bkkdmx_bh, 1 from c_bkkdmx where not exists (select from c_bkkd where bkkd_bh = bkkdmx_bh)"},
        {Books::Bills, "The group of bill {key} isn't one master with members, all open or all in one settlement.",
         "select bkkd_zdbh, 1 from c_bkkd where bkkd_zdbh <> '' or bkkd_sfbd <> '*' group by bkkd_zdbh having "
         "count(*) filter (where bkkd_sfbd = 'M' and bkkd_bh = bkkd_zdbh) <> 1 "
         "or count(*) filter (where bkkd_sfbd = 'D') <> count(*) - 1 or count(distinct bkkd_jzdbh) > 1"},
        {Books::Bills, "Bill and line {key}: a set menu without its parts, or parts without their set menu.",
         "select bkkdmx_bh || '/' || id, 1 from c_bkkdmx where bkkdmx_sftc = 1",
         "select distinct bkkdtc_bh || '/' || bkkdtc_mxid, 1 from c_bkkdtc"},
        {Books::Bills, "Bill and line {key}: more was returned than ordered.",
         "select bkkdmx_bh || '/' || case bkkdmx_cpywzt when 1 then bkkdmx_tcmid else id end, 1 from c_bkkdmx "
         "group by 1 having sum(bkkdmx_cpsl) < 0"},
        {Books::Counters, "{found} portions of dish {key} are left, but the bills say {due}.",
         "select cpxx_bh, cpxx_gqsl from c_cpxx where cpxx_sfgq = 1",
         "select dish, -quantity from " + madeDishes + " join c_cpxx on cpxx_bh = dish where cpxx_sfgq = 1"},
        {Books::Bookings, "Table, day and meal {key} are booked {found} times.",
         "select concat_ws('/', ydxx_ctbh, BookedDay(ydxx_ydsj), ydxx_ydsd), count(*) from c_ydxx where ydxx_zt = 0 "
         "group by 1 having count(*) > 1"},
        {Books::Tickets, "The kitchen was told to make {found} of {key}, but the bills hold {due}.",
         R"sql(select printed[1], printed[2]::numeric from c_xpdl,
             regexp_matches(xpdl_dynr::text, '^@([^ :]+) +(-?[0-9.]+)', 'gn') printed )sql"
         "where xpdl_lx = 0 and xpdl_xpbt in ('增菜', '退菜')",
         "select bkkdmx_cpmc, bkkdmx_cpsl from c_bkkdmx where bkkdmx_sftc = 0 union all "
         "select bkkdtc_tccpmc, bkkdtc_tccpsl from c_bkkdtc"},
    };
}

// Compares each shift with the money records that name it, those records with the documents, and
// the shift's own figures with each other and with earlier shifts. A deposit counts under way 0 in
// the document rule whatever it was paid with, because the bill holds one amount for it. Tenders
// of 0 do no harm there, since a key that one side lacks counts as 0 anyway.
std::vector<Rule> ShiftRules()
{
    // For each shift, `before` is the id of the same operator's previous shift and `kept` is what
    // remained of that one's final amount: 500 less 300 and 100 gives 100. Both are 0 for a first
    // shift. The float rule needs `before` as a lower bound: with shifts 4 and 9 of one operator,
    // a float left to him in shift 7 counts for 9.
    const QString shifts =
        "(select *, lag(id, 1, 0) over own as before, lag(jbgl_jbzje - jbgl_sjyyk - jbgl_xfyyk, 1, 0) over own as kept "
        "from c_jbgl window own as (partition by jbgl_jczyid order by id)) shift";
    // The order is fixed by both users: the array of columns is paired with it by position, and
    // the due side picks a name by number. PostgreSQL counts from 1, so way 0 gives the first
    // name, cash; deposits with way 0 go to the tenth, prepaid.
    const QString sums =
        "'{cash, stored value, bank card, voucher, other 1, other 2, charged, invoiced, vouchers handed out, "
        "prepaid}'::text[]";
    // Turns one document into six rows, one per way to pay. A settlement with 50 in the first
    // column and 20 in the third gives 50 for way 0, 20 for way 2 and 0 for the others. The text
    // begins with a comma because it joins the table named just before it, whose columns it reads.
    const auto paid = [](const QString &amounts) {
        return ", unnest('{0, 1, 2, 3, 4, 5}'::integer[], array[" + amounts + "]) paid (way, amount)";
    };
    return {
        {Books::Shifts, "Shift {key}: {found} were handed over, but the money that it counted adds up to {due}.",
         "select jbgl_bh || ', ' || name, amount from c_jbgl, unnest(" + sums +
             ", array[jbgl_xjsk, jbgl_czksk, jbgl_yhksk, jbgl_djqsk, jbgl_qtsk1, jbgl_qtsk2, jbgl_gzzje, jbgl_kfpje, "
             "jbgl_ffdjqje, jbgl_bkyfje]) sum (name, amount)",
         "select jbgl_bh || ', ' || (" + sums +
             ")[case when skjl_lx = '宾客押金' and skjl_fkfs = 0 then 10 else skjl_fkfs + 1 end], skjl_je from c_skjl "
             "join c_jbgl on c_jbgl.id = skjl_jbid"},
        {Books::Shifts, "Document and way to pay {key}: operators took {found}, but it says {due}.",
         "select skjl_djbh || '/' || case when skjl_lx = '宾客押金' then 0 else skjl_fkfs end, skjl_je "
         "from c_skjl where skjl_djbh <> '' and skjl_fkfs < 6 and "
         "(skjl_lx <> '会员充值' or skjl_djbh in (select hycz_bh from c_hyczjl))", // a deleted member's money stays counted
         "select bkjz_bh || '/' || way, amount from c_bkjz" +
             paid("bkjz_xjfk, bkjz_czkfk, bkjz_yhkfk, bkjz_djqfk, bkjz_qtfk1, bkjz_qtfk2") +
             " union all select hyfk_bh || '/' || way, amount from c_hyfk" +
             paid("hyfk_xjfk, hyfk_czkfk, hyfk_yhkfk, hyfk_djqfk, hyfk_qtfk1, hyfk_qtfk2") +
             " union all select bkkd_bh || '/0', bkkd_yjje from c_bkkd union all select hycz_bh || '/' || "
             "case hycz_fkfs when '现金' then 0 when '储值卡' then 1 when '银行卡' then 2 when '代金券' then 3 "
             "when '其它付款1' then 4 else 5 end, hycz_czje from c_hyczjl where hycz_bz <> '导入会员时交费'"},
        // Which of the other tenders count as cash is a setting, and may have changed since.
        {Books::Shifts,
         "Shift {key} counts {found} as cash that is neither cash nor prepaid, nor all of another tender.",
         "select jbgl_bh, other from c_jbgl, lateral (select jbgl_yykzje - jbgl_xjsk - jbgl_bkyfje as other) counted "
         "where other not in (0, jbgl_qtsk1, jbgl_qtsk2, jbgl_qtsk1 + jbgl_qtsk2)"},
        {Books::Shifts,
         "Shift {key} begins with {found}, but what its operator kept and the floats left to him are {due}.",
         "select jbgl_bh, jbgl_qbjy from c_jbgl",
         "select jbgl_bh, kept from " + shifts + " union all select shift.jbgl_bh, given.jbgl_xfyyk from " + shifts +
             " join c_jbgl given on given.jbgl_xczyid = shift.jbgl_jczyid and given.id > before "
             "and given.id < shift.id"},
        {Books::Shifts, "Shift {key} ends with {found}, but what it began with and took is {due}.",
         "select jbgl_bh, jbgl_jbzje from c_jbgl", "select jbgl_bh, jbgl_qbjy + jbgl_yykzje from c_jbgl"},
    };
}

// The order of the lists is the order of the report. Reports picks no rule here, because no rule
// has that bit; Disagreements handles it separately.
std::vector<Rule> RulesOf(int books)
{
    std::vector<Rule> chosen;
    for (const std::vector<Rule> &rules :
         {StockRules(), MemberRules(), SettlementRules(), RepaymentRules(), BillRules(), ShiftRules()})
        for (const Rule &rule : rules)
            if (rule.book & books) chosen.push_back(rule);
    return chosen;
}

Rows SumsOf(Sql &sql, const Rule &rule, bool alsoEqualOnes)
{
    // Each side fills the other's column with 0, so a key that only one side knows is compared
    // with 0, and several rows of a key can't multiply each other as in a join. Rows of 3 and 2
    // against one of 4 give 5 and 4. The comparison uses the exact sums and only the output is
    // rounded, so a returned row may show equal amounts. With $1 true all keys come back.
    return sql.Query("select key, round(sum(found), 4) as found, round(sum(due), 4) as due from ("
                     "select key::text, amount as found, 0 as due from (" +
                         rule.found + ") found (key, amount) union all select key::text, 0, amount from (" + rule.due +
                         ") due (key, amount)) sides group by key having $1 or sum(found) <> sum(due) order by key",
                     alsoEqualOnes);
}

// Over all days each report says the same as the bills.
QStringList WrongReports(Sql &sql)
{
    // The sums below have no condition on the date, so this span must be wide enough to take in
    // every bill.
    const TimeSpan ever{"2000-01-01 00:00", "2999-12-31 23:59"};
    const auto sum = [](const Rows &rows, const char *column) {
        Money all;
        for (const Row &row : rows) all += row.Amount(column);
        return all;
    };
    // What the dishes alone brought in: 100 at full prices with 10 off and a service fee of 5
    // leaves 85. Without coalesce an empty table would give null instead of 0.
    const Money dishes(
        sql.Value("select coalesce(sum(bkjz_xfzje - bkjz_zkyhje - bkjz_fwfzje - bkjz_zdxfbzje), 0) from c_bkjz"));
    // Deposits on open bills are kept apart, because the daily trend is expected to leave them
    // out, while the monthly trend and the business totals include them.
    const Money settled(sql.Value("select coalesce(sum(bkjz_ssje + bkjz_yjje), 0) from c_bkjz")),
        prepaid(sql.Value("select coalesce(sum(bkkd_yjje), 0) from c_bkkd where bkkd_sfzd = 1"));
    const Money goods(sql.Value("select coalesce(sum(djmx_zsl), 0) from s_djmx join s_djxx on djxx_bh = djmx_bh where "
                                "djxx_jzdbh <> '' and djxx_lx = 9"));
    struct Report {
        const char *name;
        Money says, due;
    };
    QStringList wrong;
    // The reports run in separate statements, after the sums above, so a bill settled in between
    // would look like a wrong report.
    for (const Report &report : {
             Report{"sales ranking", sum(SalesRanking(sql, ever, "", ""), "hhje"), dishes},
             {"cost of sales", sum(CostOfSales(sql, ever, "", "", ""), "xsje"), dishes},
             {"consumption by category", sum(ConsumptionByCategory(sql, ever, Guests::Gone, "", ""), "xfje"), dishes},
             {"consumption", sum(ConsumptionLines(sql, ever, Guests::Gone, ""), "je"), dishes},
             {"table turnover", sum(TableTurnover(sql, ever, "", ""), "xfze"), dishes},
             {"month analysis", sum(MonthAnalysis(sql, ever, {}), "yyehj"), dishes},
             {"daily trend", sum(DailyTrend(sql, ever), "ssje"), settled},
             {"monthly trend", sum(MonthlyTrend(sql, ever), "ssje"), settled + prepaid},
             {"business totals", BusinessTotals(sql, ever).Amount("sszje"), settled + prepaid},
             {"goods used", sum(GoodsUsed(sql, ever, "", "", ""), "xhsl"), goods},
         })
        if (report.says != report.due)
            wrong << QString("The report of %1 says %2, but the bills %3.")
                         .arg(report.name, report.says.Shortest(), report.due.Shortest());
    return wrong;
}

// The books whose present differences CarryForward accepts. In the others a difference counts from
// the start.
constexpr int runningBooks = Books::Stock | Books::Members | Books::Counters | Books::Tickets;

} // namespace

// What is stored is found less due. With 10 portions left and 2 already used on bills, found is 10
// and due -2, so 12 is carried; after 3 more, found is 7 and due -5 + 12, which agree again.
void Books::CarryForward()
{
    // Keys that have come to agree since an earlier call aren't returned by SumsOf, and would keep
    // their old difference.
    carried_.clear();
    for (const Rule &rule : RulesOf(runningBooks))
        for (const Row &sums : SumsOf(sql_, rule, false))
            carried_[rule.words][sums.Text("key")] = sums.Amount("found") - sums.Amount("due");
}

QString Books::Disagreements(int books) const
{
    QStringList all;
    for (const Rule &rule : RulesOf(books)) {
        QStringList lines;
        const auto compare = [&](const QString &key, Money found, Money due) {
            // The larger of the two differences is the absolute one. A difference of exactly the
            // rounding passes.
            if (std::max(found - due, due - found) > rule.rounding)
                lines << QString(rule.words)
                             .replace("{key}", key)
                             .replace("{found}", found.Shortest())
                             .replace("{due}", due.Shortest());
        };
        // A copy, because keys are struck off as they are met. What is left at the end has
        // vanished from both sides.
        std::map<QString, Money> carried = carried_.contains(rule.words) ? carried_.at(rule.words)
                                                                         : std::map<QString, Money>();
        // With something carried, equal sums must come back too: if 5 was carried and both sides
        // now say 5, the due amount is 10 and the books disagree.
        for (const Row &sums : SumsOf(sql_, rule, !carried.empty())) {
            const QString key = sums.Text("key");
            // For a key without a carried amount, [] adds an entry of 0, which the next line
            // removes again.
            compare(key, sums.Amount("found"), sums.Amount("due") + carried[key]);
            carried.erase(key);
        }
        // Neither side has a row for these, so found is 0 and the carried amount is still due. It
        // is reported only if the owner statement finds a row; otherwise what the key names may
        // have been deleted on purpose.
        for (const auto &[key, due] : carried)
            if (!rule.owner.isEmpty() && sql_.First(rule.owner, key)) compare(key, {}, due);
        all << lines.mid(0, mostLinesOfARule);
        if (lines.size() > mostLinesOfARule)
            all << QString("And %1 more of this kind.").arg(lines.size() - mostLinesOfARule);
    }
    if (books & Reports) all << WrongReports(sql_);
    return all.join('\n');
}
