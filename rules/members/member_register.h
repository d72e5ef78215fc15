#pragma once

#include "rules/members/member.h"

// Which members a list shows. All that is given must hold; an empty text asks for nothing.
struct MemberQuery {
    struct Comparison {
        enum Sign { Greater, Less, Equal, Unequal } sign;
        Money with;
    };
    struct Span { // both ends included
        QString first, last;
    };

    QString member; // m_bh
    QString text;   // a part of the card number, the name, its initials or a phone
    QString type, sex, employee;
    std::optional<MemberState> state;
    QString card, name, mobile, phone, document, address, remark; // a part of each
    std::optional<Comparison> points, spending, balance;
    std::optional<Span> joined, expires; // "yyyy-mm-dd"
    std::optional<Span> birthday;        // "mm-dd"; it may reach over the new year
    int calendar = 0;                    // of that birthday
};

// What the member screens read.
class MemberRegister {
public:
    explicit MemberRegister(Sql &sql) : sql_(sql) {}

    Rows List(const MemberQuery &query) const; // with hyjb_mc and csrq, the birthday behind the name of its calendar
    // The first usable members to whom money or points may go, by a part of card number, name or initials.
    Rows Offered(const QString &typed, const QString &exceptMember) const;
    Member Read(const QString &member) const; // throws when he is gone
    QStringList SubCards(const QString &member) const;

    bool IsCardTaken(const QString &card) const;
    // The first of these numbers that somebody else has, on a card or a sub-card. One card must never pay for two.
    std::optional<QString> CardOfOthers(const QStringList &cards, const QString &member) const;
    QString NextMemberCardNo() const; // empty once a card has something else than digits

    Rows Types() const;
    QStringList SalesEmployees() const; // names of those at work

private:
    Sql &sql_;
};
