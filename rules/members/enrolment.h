#pragma once

#include "core/tdm.h"
#include "rules/members/member.h"
#include "rules/members/member_payments.h"

// All that the operator enters of a member.
struct MemberEntry {
    Member member;
    QStringList subCards;            // as typed; they count only with hasSubCards
    std::optional<QByteArray> photo; // JPEG, or empty for none; nothing leaves the stored one
};

// How members come, change and go.
class Enrolment {
public:
    Enrolment(Database &db, const MemberVariant &variant) : db_(db), variant_(variant) {}

    // His number. His balance is what the payment credits.
    QString Add(const MemberEntry &entry, const MemberPayment &payment = {}, const PackageItems &items = {});
    // Writes what differs from `before`. Card, balance and points stay.
    void Change(const MemberEntry &entry, const MemberEntry &before);
    static bool EndsCard(const MemberEntry &entry, const MemberEntry &before)
    {
        return entry.member.state == MemberState::Cancelled && before.member.state != MemberState::Cancelled;
    }
    // What he would lose if he was removed, as the operator reads it; empty: nothing.
    QString LeftOnCard(const Row &member) const;
    // With his packages, points and sub-cards; what he paid stays counted. Throws when another balance was shown.
    void Remove(const QString &member, std::optional<Money> shownBalance = {});

    // Stores new members as they are, and gives them their numbers.
    void Insert(Transaction &change, std::vector<Member> &members, const LoginState &login = DM().login) const;

private:
    void StoreFirstPayment(Transaction &change, const Member &member, MemberPayment payment, const PackageItems &items);

    void LogChanges(Transaction &change, const MemberEntry &entry, const MemberEntry &old) const;

    Database &db_;
    const MemberVariant &variant_;
};
