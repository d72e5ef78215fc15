#pragma once

#include "core/database.h"
#include "core/remote/link_settings.h"

// A house joins the chain when the first of its stations switches the link on. The numbers that its members have had so far are
// those that the head office gives to its own, so they get new ones, with the branch in front. They stay members of this house.
class ChainEntry {
public:
    ChainEntry(Database &db, const LinkSettings &link) : db_(db), link_(link) {}

    // A branch that takes the head office's number gives its members the numbers of others. Throws when nobody can tell.
    bool TakesNumberOfHeadOffice() const;

    // Members whom the head office has under the same number, card and name keep their numbers: this database began as a copy
    // of that one. False when there are members to ask about and it doesn't answer.
    bool CompareMembers();
    void Enter(); // does nothing in a house that has joined

    // In a house that has joined, a station that doesn't know the branch's number must not number members. Throws an Error.
    static void RequireBranchNumber(Sql &sql);

private:
    QString OwnShape() const;
    void Renumber(Transaction &change) const;

    Database &db_;
    const LinkSettings link_;
    QString theirMembers_ = "[]"; // as JSON
};
