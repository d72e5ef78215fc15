#pragma once

#include "core/prompts.h"
#include "rules/members/package_item.h"

// Whose slip it is.
struct SlipMember {
    QString card, name, type;
};

// A payment, as its slip tells of it.
struct Thycz_XP {
    SlipMember member;
    Money paid, credited;
    QString method, remark, operatorName, time;
    bool isReprint = false; // the slip says so, and the drawer stays shut
};

// What members take with them from the desk: plain text for a receipt printer, or a template in the preview.
class MemberSlip {
public:
    explicit MemberSlip(Prompts &prompts) : prompts_(prompts) {}

    void PrintTopUpReceipt(const Thycz_XP &payment) const;
    void PrintCountPackageReceipt(const Thycz_XP &payment, const PackageItems &items) const;
    void Print_XP(const SlipMember &member, Money storedValue, const QString &employee,
                  const QString &operatorName) const; // a new member's

private:
    void ShowTemplate(const QString &name, int paper, const SlipMember &member, ReportData report) const;

    Prompts &prompts_;
};
