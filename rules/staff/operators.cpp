#include "rules/staff/operators.h"

#include "core/gbk_text.h"
#include "core/secrets.h"
#include "rules/setup_row.h"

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

} // namespace

Operator Operator::From(const Row &row)
{
    const QString digest = row.Text("czy_mm");
    return {
        .row = SeenRow::From(row, "czy_bh"),
        .name = row.Trimmed("czy_mc"),
        .password = digest == PasswordDigest({}) ? QString() : digest,
        .group = {row.Text("czy_qxzbh")},
        .mayLogIn = row.Flag("czy_zt"),
        .waiverLimit = row.Amount("czy_kqdje"),
        .lowestRate = row.Amount("czy_kdzbl"),
        .remark = row.Text("czy_bz"),
        .card = row.Text("czy_sfsbkbh"),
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
    change.Commit();
    return code;
}

void Operators::Remove(const SeenRow &who)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_czy", who);
    // The money that he goes on taking would be his successor's, who may get his number.
    if (change.First("select from c_online where uid = $1 and IsOnline(id)", who.code))
        throw Error("该操作员正在使用系统，请在其退出后再删除！");
    // His reminders aren't meant for the next one with this number.
    change.Execute("delete from c_tx where tx_txdx = $1", who.code);
    change.Commit();
}

bool Operators::PasswordFits(const QString &code, const QString &typed) const
{
    return !db_.Query("select 1 from c_czy where czy_bh = $1 and czy_mm = $2", code, PasswordDigest(typed)).empty();
}

void Operators::ChangePassword(const QString &code, const QString &password)
{
    if (db_.Change("update c_czy set czy_mm = $2 where czy_bh = $1", code, DigestOfNew(password)) == 0)
        throw Error("该操作员已被删除，无法修改密码！");
}
