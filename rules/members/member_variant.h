#pragma once

#include "core/rights.h"

// What is done in the member register, in the order of the rights.
enum class MemberRight { Add, Change, Remove, TopUp, Package, Import, Export, Print, CardActions };

// What the member screens do differently in the two programs that show them.
struct MemberVariant {
    QString module; // in log rows
    Module rightKind;
    int firstRight;      // position of MemberRight::Add
    bool knowsBranch;    // its rows and numbers name the branch, and the register shows it
    bool mirrorsChanges; // with the link on, the head office hears of every change; else only of a card's state
    bool readsCards;
    bool keepsPrintBox;  // when a member is changed: it stays, disabled, and prints when it is ticked
    bool passwordPreset; // its boxes show the stored one, and emptying them removes it; else empty boxes keep it
    bool callsDishesItems;

    Right RightTo(MemberRight action, const QString &caption) const
    {
        return {rightKind, firstRight + int(action), caption};
    }
    QString BranchName() const;
    QString BranchId() const;           // in the numbers of movements
    QString MemberNumberBranch() const; // heads the numbers of members; empty: they begin with the day instead
};

extern const MemberVariant membersOfMemberhall, membersOfBookings;
