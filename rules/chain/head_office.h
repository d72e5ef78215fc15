#pragma once

#include "core/database.h"

#include <functional>

// The columns of c_hygl that the houses of a chain share, and those of them that are edited, joined by ", ".
QString SharedMemberColumns(Sql &sql);
QString EditedMemberColumns(Sql &sql);

// What a branch tells its head office of its members. A push is the last step of the transaction that it tells of,
// and copies the rows as they are stored; Deliver follows the commit.
// A member's balance, what he has spent, his state and what was edited need no word: triggers have noted them, and they
// go with his next push.
class HeadOffice {
public:
    explicit HeadOffice(bool isTold = true); // else, and while the link is off, it does nothing

    // Points that no settled bill tells: a reversal's, a repayment's. Also while the link is off.
    static void Owe(Transaction &change, const QString &member, Quantity points);

    // Outside of transactions; the windows stay alive meanwhile.
    bool IsOutOfReach() const;
    bool Deliver() const; // true when the head office has taken all; what it hasn't heard goes with the next one

    // Would it take a change that ends with a push? The change is undone before the question is put: no row stays
    // locked.
    using Work = std::function<void(Transaction &change)>;
    enum class Verdict { Welcome, Refused, NoAnswer };
    Verdict Rehearse(Database &db, const Work &work, const QStringList &payers = {}) const;
    // Rehearses, then does the work again, commits and delivers it. Throws an Error unless it is welcome.
    // `payers` get money from their cards or pass it on: the head office must know of that much.
    void SaveWithConsent(Database &db, const Work &work, const QStringList &payers = {}) const;

    // These wait while the head office is out of reach.
    // With payments, packages, points and sub-cards.
    void PushNewMemberToHeadOffice(Transaction &change, const QString &member) const;
    // All that was noted of them, edits too.
    void PushValuesToHeadOffice(Transaction &change, const QStringList &members) const;
    void PushMemberStatusToHeadOffice(Transaction &change, const QString &member) const;
    void PushMemberDeleteToHeadOffice(Transaction &change, const QString &member) const;

    // These need its consent.
    // With the packages that came with the movement.
    void PushBalanceMoveToHeadOffice(Transaction &change, const QString &member, const QString &movement) const;
    void PushTransferToHeadOffice(Transaction &change, const QString &transfer, const QStringList &members,
                                  const QStringList &movements) const;
    void PushPointsToHeadOffice(Transaction &change, const QString &member) const; // his newest points record
    void PushCardChangeToHeadOffice(Transaction &change, const QString &member, const QString &cardChange) const;

private:
    const bool isTold_;
};
