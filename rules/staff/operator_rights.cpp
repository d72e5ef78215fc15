#include "rules/staff/operator_rights.h"

#include "core/at_work.h"
#include "core/rights.h"

OperatorRights OperatorRights::Read(Sql &sql, const QString &code)
{
    const auto who = sql.First(operatorsWithRights + "where czy_bh = $1 and czy_zt <> 0", code);
    return who ? Of(*who) : OperatorRights{.code = code, .group = stoppedGroup, .discountRateLimit = Money::Whole(1)};
}

OperatorRights OperatorRights::Of(const Row &who)
{
    constexpr Money anyAmount = Money::Whole(9999999999);
    const QString group = who.Trimmed("czy_qxzbh");
    const bool all = group == superGroup;
    return {.code = who.Trimmed("czy_bh"),
            .group = group,
            .glsz = who.Trimmed("czyqxnr_glsz"),
            .cyqt = who.Trimmed("czyqxnr_cyqt"),
            .hygl = who.Trimmed("czyqxnr_hygl"),
            .ydgl = who.Trimmed("czyqxnr_ydgl"),
            .kcgl = who.Trimmed("czyqxnr_kcgl"),
            .freeAmountLimit = all ? anyAmount : who.Amount("czy_kqdje"),
            .discountRateLimit = all ? Money{} : who.Amount("czy_kdzbl")};
}

void OperatorRights::GiveTo(LoginState &login) const
{
    login.OperatorRightsGroup = group;
    login.RightsGlsz = glsz;
    login.RightsCyqt = cyqt;
    login.RightsHygl = hygl;
    login.RightsYdgl = ydgl;
    login.RightsKcgl = kcgl;
    login.FreeAmountLimit = freeAmountLimit;
    login.DiscountRateLimit = discountRateLimit;
}

void RightsInForce::Follow(const OperatorRights &stored, LoginState &login)
{
    if (stored.code != login.OperatorCode || stored == known_) return;
    if (stored.code == known_.code) stored.GiveTo(login);
    known_ = stored;
}
