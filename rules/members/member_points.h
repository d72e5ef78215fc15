#pragma once

#include "core/tdm.h"
#include "rules/members/member_variant.h"

// c_hyjfjl: points that the desk gives or takes. Those of bills stand in the bills.
struct PointsMovement {
    QString member;
    Quantity points; // given (hyjfjl_jfzj); below 0 taken (hyjfjl_jfjs)
    Quantity pointsAfter;
    QString remark;
};

class MemberPoints {
public:
    MemberPoints(Database &db, const MemberVariant &variant) : db_(db), variant_(variant) {}

    void Adjust(const QString &member, Quantity points, const QString &remark);    // nobody can lose more than he has
    Rows List(const QString &from, const QString &to, const QString &typed) const; // with m_kh, m_mc and hyjb_mc

    static void Record(Transaction &change, const std::vector<PointsMovement> &movements,
                       const LoginState &login = DM().login);

private:
    Database &db_;
    const MemberVariant &variant_;
};
