#pragma once

#include "core/database.h"
#include "core/remote/link_settings.h"

class Prompts;

// A house joins the chain when the first of its stations switches the link on. The numbers that its members have had so
// far are those that the head office gives to its own, so they get new ones, with the branch in front.
class ChainEntry {
public:
    ChainEntry(Database &db, const LinkSettings &link) : db_(db), link_(link) {}

    // Takes the branch's number there, and looks whom the head office has under the same number, card and name: they
    // keep their numbers, since this database began as a copy of that one. Throws when it doesn't answer or another
    // branch has the number. If one of the same name has it, the operator says whether that one is installed anew here.
    void AskHeadOffice(Prompts &prompts);
    // Joins, unless the house has joined, and keeps the settings: both or neither.
    void Enter(const std::function<void()> &keepSettings = [] {});

    static bool HasJoined(Sql &sql);
    // What the settings file says; nothing if this house hasn't taken that number, since the file may be a copy of
    // another branch's.
    static LinkSettings OwnBranch(Sql &sql);
    // Members get no number that this house hasn't taken at its head office. Throws an Error.
    static void RequireBranchNumber(Sql &sql);

private:
    void Join(Transaction &change) const;
    void NameSellersOfCountCards(Transaction &change) const;
    void Renumber(Transaction &change) const;
    void RenumberSchemes(Transaction &change) const;

    Database &db_;
    const LinkSettings link_;
    QString theirMembers_ = "[]", theirSchemes_ = "[]"; // as JSON
};
