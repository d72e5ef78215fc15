#pragma once

#include "core/clock.h"
#include "core/tdm.h"
#include "rules/settlement/settlement.h"

// Reads what a settlement needs, in a handful of statements.
class SettlementLoader {
public:
    explicit SettlementLoader(tdm &dm) : dm_(dm) {}

    // The open bills that are settled together with this one, with make-ups, service fees and the plans of their
    // tables. Nothing when the bill isn't open any more.
    std::optional<Settlement> Load(const QString &bill, const QDateTime &now = Now()) const;
    SettlementMember Member(const QString &code) const;

private:
    tdm &dm_;
};
