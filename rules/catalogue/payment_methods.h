#pragma once

#include "core/seen_row.h"

#include <QStringList>

#include <functional>

// The ways to pay, by their places at the tills and in the bills (fkfs_wz). What the two others are is up to the house.
enum class Tender { Cash, StoredValue, BankCard, Voucher, Other1, Other2 };
// Their names where the house has given none, and in the template of the repayment receipt.
inline const QStringList tenderNames = {"现金", "储值卡", "银行卡", "代金券", "其它付款1", "其它付款2"};

// One that is offered, under its name.
struct PaymentWay {
    Tender tender;
    QString name;
    bool operator==(const PaymentWay &) const = default;
};
using PaymentWays = std::vector<PaymentWay>;

// The first way on a screen that took money there, but was stopped, renamed or deleted meanwhile.
std::optional<PaymentWay> WithdrawnWay(const PaymentWays &shown, const PaymentWays &offered,
                                       const std::function<Money(Tender)> &paid);
// Whether the house has named this one of the two other ways itself.
bool HasOwnName(const QString &way);
// Over what a shift took in one of them, "微信收款"; `names` are those of PaymentMethods::Names.
QString TakingsCaption(const QStringList &names, Tender tender);

// Where a way may be used.
namespace PaymentScope {
inline const QString Settlement = "宾客结账", Takeaway = "商品外卖", Deposit = "押金收取", Repayment = "挂账回款",
                     TopUp = "会员充值";
} // namespace PaymentScope

// c_fkfs: the ways in which guests pay.
struct PaymentMethod {
    SeenRow row;
    QString name;
    int incomeKind = 0; // 0 cash income, 1 other income
    QString uses;       // where it may be used: captions joined by ","
    int order = 0;
    QString remark;
    bool isStopped = false;

    static PaymentMethod From(const Row &row);
};

class PaymentMethods {
public:
    explicit PaymentMethods(Database &db) : db_(db) {}

    Rows List() const;
    void MustHaveRoom() const;                                                   // the tills know six tenders
    QString Save(const PaymentMethod &method, const PaymentMethod &before = {}); // its code
    void Remove(const SeenRow &method);

    // Those in use that may be used there: cash, then the others in the order that the house wants.
    static PaymentWays Offered(Sql &sql, const QString &scope) { return OfferedIn(sql.Query(offeredQuestion, scope)); }
    static PaymentWays OfferedIn(const Rows &methods);
    static const QString offeredQuestion; // $1 is the scope
    // Of all six, in the order of Tender: bills also hold the money of ways that aren't in use any more.
    static QStringList Names(Sql &sql) { return NamesIn(sql.Query(namesQuestion)); }
    static QStringList NamesIn(const Rows &methods);
    static const QString namesQuestion;

private:
    Database &db_;
};
