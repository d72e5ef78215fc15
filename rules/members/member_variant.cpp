/*
 * Sets out how the member screens behave in each of the two programs that show them, and works out
 * the branch texts that depend on it. The screens get one of the two constants and ask its
 * switches instead of asking which program runs. Branch names and numbers are read through DM().db
 * at each call.
 */
#include "rules/members/member_variant.h"

#include "core/presence.h"
#include "core/tdm.h"
#include "rules/chain/chain_entry.h"

const MemberVariant membersOfMemberhall{.module = membersModule,
                                        .rightKind = Module::Members,
                                        .firstRight = 1,
                                        .knowsBranch = true,
                                        .mirrorsChanges = true,
                                        .readsCards = true,
                                        .keepsPrintBox = false,
                                        .passwordPreset = true,
                                        .callsDishesItems = true};

// RightTo adds the action's place to firstRight: Remove, at 2, is right 9 here and right 3 in the
// member hall.
const MemberVariant membersOfBookings{.module = bookingsModule,
                                      .rightKind = Module::Bookings,
                                      .firstRight = 7,
                                      .knowsBranch = false,
                                      .mirrorsChanges = false,
                                      .readsCards = false,
                                      .keepsPrintBox = true,
                                      .passwordPreset = false,
                                      .callsDishesItems = false};

namespace {

// Pads on the left to two characters: 7 becomes 07, while a longer id stays whole.
QString OwnBranchId() { return ChainEntry::OwnBranch(DM().db).FdID.rightJustified(2, '0'); }

} // namespace

QString MemberVariant::BranchName() const { return knowsBranch ? ChainEntry::OwnBranch(DM().db).FdName : QString(); }

QString MemberVariant::BranchId() const { return knowsBranch ? OwnBranchId() : QString(); }

// In a chain, two branches must never give out the same number.
QString MemberVariant::MemberNumberBranch() const
{
    // The || binds before the ?, so either reason is enough. The link settings are read only when
    // the variant does not know its branch.
    return knowsBranch || LinkSettings::Read().Qy ? OwnBranchId() : QString();
}
