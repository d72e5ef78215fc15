/*
 * Lets a second operator approve a waiver. WhyNot checks the password, the limit and the right,
 * and gives the first obstacle; Find then gives the name and limit to work with. Find checks none
 * of these, so WhyNot has to come before it when another operator was chosen.
 */
#include "rules/settlement/waiver_authorisation.h"

#include "core/system_log.h"
#include "rules/front_rights.h"
#include "rules/staff/operator_password.h"

namespace {

constexpr Money limitOfSuperGroup = Money::Whole(99999999);

}

void LogWaiver(Transaction &change, const QString &what, const Payment &waiver, const QString &authoriser,
               const QString &module)
{
    if (waiver.amount == Money{}) return;
    const QString name = change.Value("select czy_mc from c_czy where czy_bh = $1", authoriser);
    WriteSystemLog(change, "消费免单",
                   what + "，免单：" + waiver.amount.Text() + "元，原因：" + waiver.note + "，授权人：" + name, module);
}

Rows WaiverAuthorisation::Operators() const
{
    return dm_.db.Query("select czy_bh, czy_mc from c_czy where czy_zt <> 0 and czy_bh <> $1 order by id",
                        dm_.login.OperatorCode);
}

std::optional<WaiverAuthorisation::Refusal> WaiverAuthorisation::WhyNot(const QString &code,
                                                                        const QString &password) const
{
    // The left join keeps an operator whose group has no row in c_czyqxnr; his rights then read as
    // an empty text, which grants nothing.
    const auto row = dm_.db.First("select c_czy.*, coalesce(czyqxnr_cyqt, '') as czyqxnr_cyqt from c_czy "
                                  "left join c_czyqxnr on czyqxnr_bh = czy_qxzbh where czy_bh = $1 and czy_zt <> 0",
                                  code);
    if (!row) return Refusal{"请选择进行免单授权的操作员！"};
    const QString name = row->Trimmed("czy_mc");
    if (!IsPasswordOf(*row, password)) {
        WriteSystemLog("免单授权", "授权操作员[" + name + "]密码不正确", "前台结账");
        return Refusal{"授权操作员[" + name + "]密码不正确！", true};
    }
    // Comes before the limit and the right, so neither is needed in this group. Find matches this
    // by giving it limitOfSuperGroup whatever czy_kqdje says.
    if (row->Trimmed("czy_qxzbh") == superGroup) return {};
    if (row->Amount("czy_kqdje") <= Money{})
        return Refusal{"操作员[" + name + "]的可免单金额上限为0，不能进行免单优惠操作！"};
    // Positions count from 1, but mid counts from 0: position 5 is read at index 4. Past the end
    // of a short text it gives an empty one, which counts as no right.
    if (row->Text("czyqxnr_cyqt").mid(FrontRight::waive.position - 1, 1) != "1")
        return Refusal{"操作员[" + name + "]不具备进行免单操作的权限，不能进行免单优惠操作！"};
    return {};
}

Authoriser WaiverAuthorisation::Find(const QString &code) const
{
    const LoginState &login = dm_.login;
    // An empty code means that nobody else was chosen.
    if (code.isEmpty() || code == login.OperatorCode)
        return {login.OperatorCode, login.OperatorName, login.FreeAmountLimit};
    const auto row = dm_.db.First("select czy_mc, czy_qxzbh, czy_kqdje from c_czy where czy_bh = $1", code);
    if (!row) throw Error("授权操作员已经不存在，请重新选择！");
    const bool isSuper = row->Trimmed("czy_qxzbh") == superGroup;
    return {code, row->Trimmed("czy_mc"), isSuper ? limitOfSuperGroup : row->Amount("czy_kqdje")};
}
