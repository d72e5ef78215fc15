#pragma once

#include "core/tdm.h"
#include "rules/settlement/settlement.h"

// The bills were changed or settled elsewhere: they must be loaded again, if they are still open.
class StaleBills : public Error {
public:
    using Error::Error;
};

// Stores a settlement: the bills, the member's account, count cards, stock documents and tables, all of it or nothing.
// After a refusal what was entered stays, but for payments in ways that are gone. FollowSettlement comes next.
class SettlementCommit {
public:
    explicit SettlementCommit(tdm &dm) : dm_(dm) {}

    void Commit(Settlement &settlement) const;

private:
    tdm &dm_;
};
