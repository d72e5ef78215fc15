#pragma once

#include "core/seen_row.h"
#include "rules/members/member_account.h"

// c_hygl: a guest who holds a card of the house.
struct Member {
    QString number; // by which all other tables know him; empty while he is new
    QString card;
    QString name;
    SeenRow type;
    QString sex = "男";
    QString mobile;
    QString password; // as typed or in its stored form; empty: none
    QString phone;    // fixed phone
    Money balance;
    Money paidIn; // the part of it that a member paid in; the rest is bonus
    Money spent;
    Quantity points;
    MemberState state = MemberState::Usable;
    int birthdayCalendar = 0; // 0 solar, 1 lunar
    QString birthday;         // may be empty
    QString expires;          // empty: never
    QString identity;
    QString email;
    QString chipNumber; // inner number of an ID card
    QString salesEmployee;
    QString joined;
    bool hasSubCards = false;
    QString address;
    QString remark;

    static Member From(const Row &row);
};

// As questions name him.
inline QString NamedMember(const QString &card, const QString &name) { return "会员[" + card + ' ' + name + ']'; }

inline const QStringList calendarNames = {"公历", "农历"};
inline const QString cardIsTaken = "该会员卡号已经存在，请重新输入！";
