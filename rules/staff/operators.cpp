/*
 * Keeps the operators in c_czy and writes a log entry for what changes. From reads a row into an
 * Operator, and Values makes the columns that Save passes on for both the new and the earlier
 * state. Save, Remove and ChangePassword each commit the change together with its log entry, so
 * neither exists without the other. When an operator is stopped or deleted, the entry also names
 * the money still with him.
 */
#include "rules/staff/operators.h"

#include "core/gbk_text.h"
#include "core/secrets.h"
#include "core/system_log.h"
#include "rules/setup_row.h"
#include "rules/staff/money_taken.h"
#include "rules/staff/operator_password.h"

namespace {

// The digest is made of GBK bytes, where all other characters are the same "?".
QString DigestOfNew(const QString &password)
{
    if (!IsGbk(password)) throw Error("密码中含有不能使用的字符，请只使用字母、数字、常用符号和汉字！");
    return PasswordDigest(password);
}

ColumnValues Values(const Operator &who)
{
    // The password field holds either the digest that From read or a newly typed text. An
    // untouched digest is digested once more in both lists, which therefore agree; a typed
    // password is digested once and differs from the earlier value.
    return {
        {"czy_mc", who.name},
        {"czy_mm", DigestOfNew(who.password)}, // twice the same while it stays
        {"czy_qxzbh", who.group, "c_czyqx", "权限组"},
        {"czy_zt", who.mayLogIn},
        {"czy_kqdje", who.waiverLimit},
        {"czy_kdzbl", who.lowestRate},
        {"czy_bz", who.remark},
        {"czy_sfsbkbh", who.card},
    };
}

// With him goes whoever could be asked for it.
QString MoneyOf(Transaction &change, qint64 who)
{
    // What his latest handover left with him: jbgl_jbzje 500, jbgl_xfyyk 100 and jbgl_sjyyk 350
    // give 50. Without any handover it is 0.
    const auto handover = change.First("select jbgl_jbzje - jbgl_xfyyk - jbgl_sjyyk as kept from c_jbgl "
                                       "where jbgl_jczyid = $1 order by id desc limit 1",
                                       who);
    const Money kept = handover ? handover->Amount("kept") : Money{};
    // Asked for one id, this gives one entry at most, so front() is his.
    const auto held = NotHandedOver::Find(change, who);
    return (kept == Money{} ? "" : "，交班后没有上缴：" + kept.Text() + "元") +
           (held.empty() ? "" : "，没有交班：" + held.front().Text());
}

// What he may do, and who may log in as him.
QString ChangesOf(Transaction &change, const Operator &now, const Operator &before)
{
    // The operator carries only the code of his group; the log needs its name.
    const auto groupOf = [&](const Operator &who) {
        return change.Value("select czyqx_mc from c_czyqx where czyqx_bh = $1", who.group.code);
    };
    const auto stateOf = [](const Operator &who) { return who.mayLogIn ? "正常可用" : "停止使用"; };
    // A new operator has no earlier state to compare with, so his group and limits are listed as
    // they are.
    if (now.row.IsNew())
        return "，权限组：" + groupOf(now) + "，免单限额：" + now.waiverLimit.Text() + "元，任意打折上限：" +
               Operator::LimitText(now.lowestRate);
    // An empty result tells Save that there is nothing to log. Password and card are reported as
    // changed without their values. The money is added only on the step from usable to stopped,
    // not at each later save of a stopped operator.
    return ChangesText({{"操作员名称", before.name, now.name},
                        {"权限组", groupOf(before), groupOf(now)},
                        {"可用状态", stateOf(before), stateOf(now)},
                        {"免单限额", before.waiverLimit, now.waiverLimit},
                        {"任意打折上限", Operator::LimitText(before.lowestRate), Operator::LimitText(now.lowestRate)},
                        {"备注", before.remark, now.remark}}) +
           (now.password == before.password ? "" : "，密码已更改") +
           (now.card == before.card ? "" : "，识别卡已更改") + // whoever types its number is logged in
           (before.mayLogIn && !now.mayLogIn ? MoneyOf(change, now.row.id) : "");
}

void Log(Transaction &change, const QString &kind, const QString &code, const QString &name, const QString &more = {})
{
    WriteSystemLog(change, kind, "操作员：[" + code + "]" + name + more, setupLogModule);
}

} // namespace

Operator Operator::From(const Row &row)
{
    // A blank password becomes an empty text, so that it can be told from a real one. Values
    // digests the empty text to the same digest again, and nothing is lost on the way back.
    const QString digest = row.Text("czy_mm");
    return {
        .row = SeenRow::From(row, "czy_bh"),
        .name = row.Trimmed("czy_mc"),
        .password = digest == PasswordDigest({}) ? QString() : digest,
        .group = {row.Text("czy_qxzbh")},
        .mayLogIn = row.Flag("czy_zt"),
        .waiverLimit = row.Amount("czy_kqdje"),
        .lowestRate = row.Rate("czy_kdzbl"),
        .remark = row.Text("czy_bz"),
        .card = row.Text("czy_sfsbkbh"),
    };
}

// An empty rate means that there is no limit, and is shown as such instead of as a number.
QString Operator::LimitText(Rate lowestRate) { return lowestRate == Rate{} ? "不限" : lowestRate.Shortest(); }

Rows Operators::List(const QString &group) const
{
    return db_.Query(
        "select c_czy.*, czyqx_mc from c_czy left join c_czyqx on czyqx_bh = czy_qxzbh where czy_qxzbh = $1 "
        "order by czy_bh",
        group);
}

bool Operators::IsCodeTaken(const QString &code) const
{
    // Counts the operator's own code as well; unlike the question for names, it has no exception.
    return !db_.Query("select 1 from c_czy where czy_bh = $1", code).empty();
}

bool Operators::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_czy", name, exceptCode);
}

QString Operators::Save(const Operator &who, const Operator &before)
{
    // The name alone lets him clear the log, also in a house whose first operator is called otherwise.
    if (IsAdministrator(who.name) && !before.IsBuiltIn())
        throw Error("名称“admin”只属于系统内置操作员，请使用其它名称！");
    Transaction change(db_);
    // A new operator's code is known for certain only from here on, so the log entry uses the
    // returned one.
    const QString code = SaveSetupRow(change, "c_czy", who.row, Values(who), Values(before));
    const QString changes = ChangesOf(change, who, before);
    // An existing operator is logged under the name he had; a new name is among the changes.
    if (who.row.IsNew()) Log(change, "新增操作员", code, who.name, changes);
    else if (!changes.isEmpty()) Log(change, "修改操作员", code, before.name, changes);
    change.Commit();
    return code;
}

void Operators::Remove(const SeenRow &who)
{
    Transaction change(db_);
    // Nobody would ever be asked for it.
    if (const auto held = NotHandedOver::Find(change, who.id); !held.empty())
        throw Error("该操作员还有" + held.front().Text() +
                    "没有交班，不能删除！<br>请先交班。只是不再使用时，请在修改窗口把状态改为“停止使用”。");
    // Has to be read while the row is still there, for the log entry at the end.
    const QString name = change.Value("select czy_mc from c_czy where czy_bh = $1", who.code);
    RemoveSetupRow(change, "c_czy", who);
    // The money that he goes on taking would be his successor's, who may get his number.
    if (change.First("select from c_online where uid = $1 and IsOnline(id)", who.code))
        throw Error("该操作员正在使用系统，请在其退出后再删除！");
    // His reminders aren't meant for the next one with this number.
    change.Execute("delete from c_tx where tx_txdx = $1", who.code);
    // His handovers are still there after the row is gone, so what he kept after the last one can
    // be told. Money not handed over can't turn up here, as it has led to a refusal above.
    Log(change, "删除操作员", who.code, name, MoneyOf(change, who.id));
    change.Commit();
}

bool Operators::PasswordFits(const QString &code, const QString &typed) const
{
    // The id and the digest are all that IsPasswordOf reads. An unknown code is simply false and
    // counts as no try.
    const auto who = db_.First("select id, czy_mm from c_czy where czy_bh = $1", code);
    return who && IsPasswordOf(*who, typed);
}

void Operators::ChangePassword(const QString &code, const QString &password)
{
    Transaction change(db_);
    // One statement changes the password and brings back the name for the log. No row means that
    // he has been deleted meanwhile, and the throw comes before anything is logged.
    const auto who = change.First("update c_czy set czy_mm = $2 where czy_bh = $1 returning czy_mc", code,
                                  DigestOfNew(password));
    if (!who) throw Error("该操作员已被删除，无法修改密码！");
    Log(change, "修改操作员", code, who->Trimmed("czy_mc"), "，密码已更改");
    change.Commit();
}
