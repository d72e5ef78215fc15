/*
 * Gives the settlement tests their ground: bills are written straight into the database with Seat
 * and Order, and Settle opens the real screen on them. Seat must come before Order, and both
 * before Settle. Serve and Settle register a handler for a window that is opened afterwards, and
 * Settled reads back what was stored.
 */
#pragma once

#include "frontdesk/settlement/tfsettlement.h"
#include "tests/frontdesk/front_desk_test.h"

#include <QTimer>

// "\n" is Enter, "\t" Tab.
inline void Keys(QWidget &form, const char *typed)
{
    // Other characters are passed on as key codes, which works because Qt's codes for digits,
    // capitals, blank and full stop equal their ASCII values. Small letters have no such match.
    for (const char *key = typed; *key; ++key)
        Press(form, *key == '\n' ? Qt::Key_Return : *key == '\t' ? Qt::Key_Tab : Qt::Key(*key));
}

// Serves a dialog with these keys.
template <class Form> void Serve(const char *typed, Qt::Key last)
{
    // The handler keeps the pointer and not the text, so typed must live until the window appears,
    // as a literal does.
    WhenShown<Form>([=](Form &form) {
        Keys(form, typed);
        SavePicture(form, form.windowTitle());
        Press(form, last);
    });
}

// Bills at the tables of the demonstration restaurant, and the screen on which they are settled.
class SettlementScreenTest : public FrontDeskTest {
protected:
    // Without a master the table stands alone (*). In a party the master table gets M and the
    // others D, and all carry KD with the master's name. Bill numbers use the table's code
    // instead, so the two agree where code and name are the same.
    void Seat(const QString &table, const QString &master = {})
    {
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_sfbd, bkkd_zdbh) "
            "select 'KD' || ctxx_bh, ctxx_bh, ctxx_mc, 4, to_char(localtimestamp, 'YYYY-MM-DD HH24:MI'), $2, $3 "
            "from c_ctxx where ctxx_mc = $1",
            table,
            master.isEmpty()  ? "*"
            : master == table ? "M"
                              : "D",
            master.isEmpty() ? "" : "KD" + master);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_mc = $1", table);
    }
    // Writes a line at the standard price, with the total as price times quantity. The line is
    // selected from the open bill, so without Seat, or with an unknown dish, nothing is inserted
    // and no error is raised.
    void Order(const QString &table, const QString &dish, int quantity)
    {
        dm.db.Execute(
            "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpxlbh, bkkdmx_cpdw, bkkdmx_cpsl, "
            "bkkdmx_cphcsl, bkkdmx_cpdj, bkkdmx_cpdzdj, bkkdmx_cpzje, bkkdmx_cpzt, bkkdmx_jdr) "
            "select bkkd_bh, cpxx_bh, cpxx_mc, cpxx_xlbh, cpxx_dw, $3, $3, cpxx_bzdj, cpxx_bzdj, cpxx_bzdj * $3, 2, "
            "'王小梅' from c_bkkd, c_cpxx where bkkd_zctmc = $1 and cpxx_mc = $2",
            table, dish, quantity);
    }
    // The screen gets a fixed size before act runs, so that pictures are comparable. act has to
    // bring the screen to its end, by settling or with Escape.
    void Settle(const QString &table, std::function<void(tfsettlement &)> act)
    {
        WhenShown<tfsettlement>([act = std::move(act)](tfsettlement &screen) {
            screen.showNormal();
            screen.resize(1366, 768);
            act(screen);
        });
        RunAt(table, TableCommand::Settle);
    }
    // Amounts of the only settlement, by the ends of their columns.
    std::string Settled(const QStringList &columns)
    {
        // Takes the ends of the column names, so xfzje reads bkjz_xfzje. Amounts are shortened,
        // which lets tests write 77.4 and 115 without trailing zeros.
        QStringList values;
        for (const QString &column : columns)
            values << Money(Value("select bkjz_" + column + " from c_bkjz")).Shortest();
        return values.join(' ').toStdString();
    }
};
