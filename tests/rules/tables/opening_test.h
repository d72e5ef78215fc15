#pragma once

#include "rules/table_service/front_screens.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

// For tests of openings. The screens are played by functions; a table counts as held when another station can't have
// it.
class OpeningTest : public DataModuleTest {
protected:
    // The operator fills in the registration and presses OK.
    void Registers(const Registration &guests)
    {
        screens.registration = [=, this](const RegistrationTask &task) {
            const bool accepted = Press(prompts, [&] { task.accept(guests); });
            return accepted ? RegistrationEnd::Accepted : RegistrationEnd::Cancelled;
        };
    }
    // He picks these tables, and OK.
    void Picks(const QStringList &tables, bool orderNext = false)
    {
        screens.party = [=, this](const PartyTask &task) {
            for (const QString &table : tables) task.party.Pick(table, table);
            Press(prompts, [&] { task.accept(orderNext); });
        };
    }

    bool IsHeld(const QString &table) { return station->Value("select LockTable($1, 2)", table) == "1"; }
    QString State(const QString &table) { return Value("select ctxx_ctzt from c_ctxx where ctxx_bh = $1", table); }
    QString BillAt(const QString &displayName)
    {
        return Value("select bkkd_bh from c_bkkd where bkkd_zctmc = $1 and bkkd_sfzd = 1", displayName);
    }
    // "A1 M, A2 D": the open bills with their mark, and "!" when they don't name the first one as their master.
    QString Groups()
    {
        return Value(
            "select coalesce(string_agg(concat(bkkd_zctmc, ' ', bkkd_sfbd, case when bkkd_zdbh <> case "
            "when bkkd_sfbd = '*' then '' else (select min(m.bkkd_bh) from c_bkkd m "
            "where m.bkkd_sfbd = 'M' and m.bkkd_zdbh = c_bkkd.bkkd_zdbh) end then '!' end), ', ' order by id), '')"
            " from c_bkkd where bkkd_sfzd = 1");
    }
    QStringList Log() const
    {
        QStringList rows;
        for (const Row &row : dm.db.Query("select xtrz_lx, xtrz_nr from c_xtrz order by id"))
            rows << row.Text("xtrz_lx") + ": " + row.Text("xtrz_nr");
        return rows;
    }

    FrontScreens screens;
    std::unique_ptr<Database> station = database.Connect(); // another one
};
