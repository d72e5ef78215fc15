#pragma once

#include "core/tdm.h"
#include "rules/settlement/settlement.h"

enum class SettlementEnd {
    Settled, // stored; FollowSettlement comes next
    Refused, // nothing is stored; what was entered stays, but for payments in ways that are gone
    Stale,   // the bills were changed or settled elsewhere: they must be loaded again, if they are still open
};

// Stores a settlement: the bills, the member's account, count cards, stock documents and tables, all of it or nothing.
// The operator has been told why when it didn't succeed.
class SettlementCommit {
public:
    explicit SettlementCommit(tdm &dm) : dm_(dm) {}

    SettlementEnd Commit(Settlement &settlement);

private:
    void Write(Settlement &settlement) const;

    tdm &dm_;
};
