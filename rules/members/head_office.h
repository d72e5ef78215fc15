#pragma once

#include "core/database.h"

// The columns of c_hygl that the houses of a chain share.
extern const QString sharedMemberColumns;

// What a branch tells its head office of its members. A push is the last step of the transaction that it tells of,
// and copies the rows as they are stored; DeliverToHeadOffice sends it after the commit.
// A member's stored value and state need no word: the trigger t_hybd has noted them, and they go with his next push.
class HeadOffice {
public:
    explicit HeadOffice(Transaction &change) : change_(change) {}

    // Spending and points that no settled bill tells: a reversal's, a repayment's. Also while the link is off.
    static void Owe(Transaction &change, const QString &member, Money spending, Money points);
    // When the link is switched on for the first time, older changes are no news.
    static void ForgetOldChanges(Sql &sql);

    // These wait while the head office is out of reach.
    void PushNewMemberToHeadOffice(const QString &member); // with his payments, packages, points and sub-cards
    void PushMemberEditToHeadOffice(const QString &member);
    void PushMemberStatusToHeadOffice(const QString &member);
    void PushMemberDeleteToHeadOffice(const QString &member);

    // These ask the head office first, and throw an Error when it doesn't answer or wouldn't take them.
    void PushBalanceMoveToHeadOffice(const QString &member, const QString &movement); // with the packages that it paid for
    void PushTransferToHeadOffice(const QString &transfer, const QStringList &members, const QStringList &movements);
    void PushPointsToHeadOffice(const QString &member); // his newest points record
    void PushCardChangeToHeadOffice(const QString &member, const QString &cardChange);

private:
    QString PushTopUpToHeadOffice(const QStringList &movements);
    QString PushSubCardsToHeadOffice(const QString &member);
    void MustBeTaken(const QStringList &members, const QString &statements);

    Transaction &change_;
};
