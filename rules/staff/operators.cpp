#include "rules/staff/operators.h"

#include "core/gbk_text.h"
#include "core/secrets.h"
#include "core/system_log.h"
#include "rules/setup_row.h"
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
    return {
        {"czy_mc", who.czy_mc},
        {"czy_mm", DigestOfNew(who.czy_mm)}, // twice the same while it stays
        {"czy_qxzbh", who.czy_qxzbh, "c_czyqx", "权限组"},
        {"czy_zt", who.czy_zt},
        {"czy_kqdje", who.czy_kqdje},
        {"czy_kdzbl", who.czy_kdzbl},
        {"czy_bz", who.czy_bz},
        {"czy_sfsbkbh", who.czy_sfsbkbh},
    };
}

// What he may do, and who may log in as him.
QString ChangesOf(Transaction &change, const Operator &now, const Operator &before)
{
    const auto groupOf = [&](const Operator &who) {
        return change.Value("select czyqx_mc from c_czyqx where czyqx_bh = $1", who.czy_qxzbh.code);
    };
    const auto stateOf = [](const Operator &who) { return who.czy_zt ? "正常可用" : "停止使用"; };
    if (now.row.IsNew())
        return "，权限组：" + groupOf(now) + "，免单限额：" + now.czy_kqdje.Text() + "元，任意打折上限：" +
               now.czy_kdzbl.Shortest();
    return ChangesText({{"操作员名称", before.czy_mc, now.czy_mc},
                        {"权限组", groupOf(before), groupOf(now)},
                        {"可用状态", stateOf(before), stateOf(now)},
                        {"免单限额", before.czy_kqdje, now.czy_kqdje},
                        {"任意打折上限", before.czy_kdzbl.Shortest(), now.czy_kdzbl.Shortest()},
                        {"识别卡编号", before.czy_sfsbkbh, now.czy_sfsbkbh}}) +
           (now.czy_mm == before.czy_mm ? "" : "，密码已更改");
}

void Log(Transaction &change, const QString &kind, const QString &code, const QString &name, const QString &more = {})
{
    WriteSystemLog(change, kind, "操作员：[" + code + "]" + name + more, setupLogModule);
}

} // namespace

Operator Operator::From(const Row &row)
{
    const QString digest = row.Text("czy_mm");
    return {
        .row = SeenRow::From(row, "czy_bh"),
        .czy_mc = row.Trimmed("czy_mc"),
        .czy_mm = digest == PasswordDigest({}) ? QString() : digest,
        .czy_qxzbh = {row.Text("czy_qxzbh")},
        .czy_zt = row.Flag("czy_zt"),
        .czy_kqdje = row.Amount("czy_kqdje"),
        .czy_kdzbl = row.Amount("czy_kdzbl"),
        .czy_bz = row.Text("czy_bz"),
        .czy_sfsbkbh = row.Text("czy_sfsbkbh"),
    };
}

Rows Operators::List(const QString &group) const
{
    return db_.Query(
        "select c_czy.*, czyqx_mc from c_czy left join c_czyqx on czyqx_bh = czy_qxzbh where czy_qxzbh = $1 "
        "order by czy_bh",
        group);
}

bool Operators::IsCodeTaken(const QString &code) const
{
    return !db_.Query("select 1 from c_czy where czy_bh = $1", code).empty();
}

bool Operators::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_czy", name, exceptCode);
}

QString Operators::Save(const Operator &who, const Operator &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_czy", who.row, Values(who), Values(before));
    const QString changes = ChangesOf(change, who, before);
    if (who.row.IsNew()) Log(change, "新增操作员", code, who.czy_mc, changes);
    else if (!changes.isEmpty()) Log(change, "修改操作员", code, before.czy_mc, changes);
    change.Commit();
    return code;
}

void Operators::Remove(const SeenRow &who)
{
    Transaction change(db_);
    const QString name = change.Value("select czy_mc from c_czy where czy_bh = $1", who.code);
    RemoveSetupRow(change, "c_czy", who);
    // The money that he goes on taking would be his successor's, who may get his number.
    if (change.First("select from c_online where uid = $1 and IsOnline(id)", who.code))
        throw Error("该操作员正在使用系统，请在其退出后再删除！");
    // His reminders aren't meant for the next one with this number.
    change.Execute("delete from c_tx where tx_txdx = $1", who.code);
    Log(change, "删除操作员", who.code, name);
    change.Commit();
}

bool Operators::PasswordFits(const QString &code, const QString &typed) const
{
    const auto who = db_.First("select id, czy_mm from c_czy where czy_bh = $1", code);
    return who && IsPasswordOf(*who, typed);
}

void Operators::ChangePassword(const QString &code, const QString &password)
{
    Transaction change(db_);
    const auto who = change.First("update c_czy set czy_mm = $2 where czy_bh = $1 returning czy_mc", code,
                                  DigestOfNew(password));
    if (!who) throw Error("该操作员已被删除，无法修改密码！");
    Log(change, "修改操作员", code, who->Trimmed("czy_mc"), "，密码已更改");
    change.Commit();
}
