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
    Kind zjhy, hycz, hyjc; // new member, top-up, package

    static MemberSlipKinds Read();
    void Write() const;
};

// How those in plain text look, in the same section.
struct MemberSlipLayout {
    QString dyj;      // printer; empty: nothing is printed
    QString bt1, bt2; // titles
    QString jz1, jz2; // footers
    bool qx = false;  // opens the cash drawer
    int sl = 1;       // copies
    int kh = 10;      // empty lines after each

    static MemberSlipLayout Read();
    void Write() const;
};
