#pragma once

#include "core/tdm.h"
#include "rules/settlement/payment.h"

// Who grants a waiver, and the most that he may waive.
struct Authoriser {
    QString code, name;
    Money limit;
};

// Its row in the system log: "餐台：A1，结账单号：JZ…，免单：50.00元，原因：过生日，授权人：小刘". There is none for 0.
void LogWaiver(Transaction &change, const QString &what, const Payment &waiver, const QString &authoriser,
               const QString &module);

// Another operator lets the cashier waive an amount.
class WaiverAuthorisation {
public:
    explicit WaiverAuthorisation(tdm &dm) : dm_(dm) {}

    Rows Operators() const; // czy_bh and czy_mc of all others who may log in

    // Why he can't grant it. After a wrong password the focus goes back there, else to the list.
    struct Refusal {
        QString text;
        bool isPassword = false;
    };
    std::optional<Refusal> WhyNot(const QString &code, const QString &password) const;

    Authoriser Find(const QString &code) const; // the cashier himself, or another one

private:
    tdm &dm_;
};
