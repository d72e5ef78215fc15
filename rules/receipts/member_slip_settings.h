#pragma once

#include <QStringList>

// On what a member's slip is printed: the first is plain text, the others are templates.
inline const QStringList slipPapers = {"58毫米小票", "76毫米小票", "80毫米小票", "21X9.5厘米票据", "普通A4票据"};

// Which slips members get: [hygl] of SysSetup.ini.
struct MemberSlipKinds {
    struct Kind {
        bool prints = false; // its box starts ticked
        int paper = 0;       // among slipPapers
    };
    Kind newMember, topUp, package;

    static MemberSlipKinds Read();
    void Write() const;
};

// How those in plain text look, in the same section.
struct MemberSlipLayout {
    QString printer; // empty: nothing can be printed
    QString title1, title2;
    QString footer1, footer2;
    bool opensDrawer = false;
    int copies = 1;
    int emptyLines = 10; // after each

    static MemberSlipLayout Read();
    void Write() const;
};
