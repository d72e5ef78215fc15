#pragma once

#include "core/seen_row.h"
#include "rules/members/member_account.h"

// c_hygl: a guest who holds a card of the house.
struct Member {
    QString m_bh;        // number, by which all other tables know him; empty while he is new
    QString m_kh;        // card number
    QString m_mc;        // name
    SeenRow m_lxbh;      // type
    QString m_xb = "男"; // sex, "男" or "女"
    QString m_yddh;      // mobile phone
    QString m_mm;        // password, as typed or in its stored form; empty: none
    QString m_gddh;      // fixed phone
    Money m_knje;        // balance
    Money m_sfje;        // the part of it that a member paid in; the rest is bonus
    Money m_xfje;        // spent so far
    Money m_jf;          // points
    MemberState m_zt = MemberState::Usable;
    int m_csrq_zt = 0;    // calendar of the birthday: 0 solar, 1 lunar
    QString m_csrq;       // birthday; may be empty
    QString m_yxq;        // the day on which the card expires; empty: never
    QString m_zjhm;       // identity document
    QString m_dzyj;       // e-mail
    QString m_IDkh;       // inner number of an ID card
    QString m_yxyg;       // sales employee's name
    QString m_jrrq;       // joined on
    bool m_sfyzk = false; // has sub-cards
    QString m_lxdz;       // address
    QString m_bz;         // remark

    static Member From(const Row &row);
};

inline const QStringList calendarNames = {"公历", "农历"};
inline const QString cardIsTaken = "该会员卡号已经存在，请重新输入！";
