/*
 * Gives the member tests their common ground: ids of known members, a new entry to enrol, a switch
 * between branch and single house, and a reader that turns table rows into one comparable text. It
 * builds on SettlementTest, whose database the rule objects here share.
 */
#pragma once

#include "rules/members/card_actions.h"
#include "rules/members/enrolment.h"
#include "tests/rules/settlement/settlement_test.h"
#include "tests/support/refusal.h"

// The four members of the demonstration restaurant, and more.
class MemberRulesTest : public SettlementTest {
protected:
    static inline const QString zhang = "0000000001", li = "0000000002", zhao = "0000000003";

    QString Plain() { return Value("select hyjb_bh from c_hyjb where hyjb_mc = '普通卡'"); }
    MemberEntry Entry(const QString &card) { return {{.card = card, .name = "王小明", .type = {Plain()}}}; }
    // The house number and name are written either way; only the link flag differs. May be called
    // repeatedly in one test.
    void BeBranch(bool isLinked)
    {
        Settings settings("SysSetup.ini");
        settings.WriteFlag("Net_Server", "Qy", isLinked);
        settings.WriteText("Net_Server", "FdID", "07");
        settings.WriteText("Net_Server", "FdName", "东店");
        dm.db.Execute("insert into c_bdxx values ('07', '东店') on conflict do nothing");
    }
    // These columns of all rows, "a|b; c|d".
    std::string All(const QString &columns, const QString &from)
    {
        // The table needs an id column, which fixes the order, and from may carry a where clause.
        // NULL columns are skipped together with their separator. Removing .0000 turns 350.0000
        // into 350 but leaves 0.5000 as it is.
        return Value("select string_agg(concat_ws('|', " + columns + "), '; ' order by id) from " + from)
            .remove(".0000")
            .toStdString();
    }

    Enrolment enrolment{dm.db, membersOfMemberhall};
    CardActions cards{dm.db, membersOfMemberhall};
};
