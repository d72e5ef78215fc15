/*
 * Turns an operator's row into his rights and copies them to the login state. Of takes a row that
 * is already at hand, Read fetches a fresh one by id, and Follow brings later changes into a
 * running login.
 */
#include "rules/staff/operator_rights.h"

#include "core/at_work.h"
#include "core/rights.h"

OperatorRights OperatorRights::Read(Sql &sql, qint64 id)
{
    const auto who = sql.First(operatorsWithRights + "where c_czy.id = $1 and czy_zt <> 0", id);
    // The rate has to be set here: an empty Rate stands for no limit, as Of uses it for
    // superGroup. The rights strings and the free amount stay empty.
    return who ? Of(*who) : OperatorRights{.id = id, .group = stoppedGroup, .discountRateLimit = Rate::Whole(1)};
}

OperatorRights OperatorRights::Of(const Row &who)
{
    constexpr Money anyAmount = Money::Whole(9999999999);
    const QString group = who.Trimmed("czy_qxzbh");
    const bool all = group == superGroup;
    return {.id = who.Id(),
            .group = group,
            .management = who.Trimmed("czyqxnr_glsz"),
            .frontDesk = who.Trimmed("czyqxnr_cyqt"),
            .members = who.Trimmed("czyqxnr_hygl"),
            .bookings = who.Trimmed("czyqxnr_ydgl"),
            .stock = who.Trimmed("czyqxnr_kcgl"),
            .freeAmountLimit = all ? anyAmount : who.Amount("czy_kqdje"),
            .discountRateLimit = all ? Rate{} : who.Rate("czy_kdzbl")};
}

void OperatorRights::GiveTo(LoginState &login) const
{
    login.OperatorRightsGroup = group;
    login.RightsGlsz = management;
    login.RightsCyqt = frontDesk;
    login.RightsHygl = members;
    login.RightsYdgl = bookings;
    login.RightsKcgl = stock;
    login.FreeAmountLimit = freeAmountLimit;
    login.DiscountRateLimit = discountRateLimit;
}

void RightsInForce::Follow(const OperatorRights &stored, LoginState &login)
{
    if (stored.id != login.OperatorId || stored == known_) return;
    // The first answer about a new operator is only remembered. Later ones that differ from it
    // replace the rights in the login.
    if (stored.id == known_.id) stored.GiveTo(login);
    known_ = stored;
}
