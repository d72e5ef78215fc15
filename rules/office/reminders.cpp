#include "rules/office/reminders.h"

#include "core/contains_text.h"
#include "core/moment_text.h"
#include "rules/setup_row.h"

namespace {

const QString withNames = "select * from (select c_tx.*, czy_mc, case tx_txdx when $1 then $2 else czy_mc end as txdx, "
                          "coalesce(($3::citext[])[tx_txfs], ($3::citext[])[6]) as txfs "
                          "from c_tx left join c_czy on czy_bh = tx_txdx) reminders ";

ColumnValues Values(const Reminder &reminder, const QString &editor, const QString &edited)
{
    return {
        {"tx_txfs", int(reminder.time.kind)},
        {"tx_txsj", reminder.time.Text(), ColumnValue::WithPrevious},
        {"tx_txdx", reminder.receiver, "c_czy", "提醒对象"},
        {"tx_txnr", reminder.text.trimmed()},
        {"tx_czy", editor},
        {"tx_tjsj", edited, ColumnValue::WithPrevious},
    };
}

} // namespace

Rows Reminders::Find(const DateRange &edited, const QString &text) const
{
    return db_.QueryPeriod(
        withNames + "where left(tx_tjsj, 16) between $4 and $5 and (tx_txnr like $6 or czy_mc like $6 or txfs like $6) "
                    "order by id",
        Reminder::everybody, Reminder::everybodyName, ReminderKindNames(), edited.FirstMinute(), edited.LastMinute(),
        ContainsText(text));
}

Rows Reminders::Due(const LoginState &login, const QDateTime &now) const
{
    Rows rows = db_.Query(withNames + "where tx_txbz = 0 and tx_txdx in ($1, $4) order by id", Reminder::everybody,
                          Reminder::everybodyName, ReminderKindNames(), login.OperatorCode);
    std::erase_if(rows, [&](const Row &row) {
        const auto when = ReminderTime::Read(row.Int("tx_txfs"), row.Text("tx_txsj"));
        return !when || !when->IsDue(now, login.MinuteCounter);
    });
    return rows;
}

Rows Reminders::Addressees() const { return db_.Query("select id, czy_bh, czy_mc from c_czy order by czy_bh"); }

QString Reminders::Save(const Reminder &reminder, const Reminder &before, const QString &editor)
{
    Transaction change(db_);
    SetupLines shown;
    if (before.id != 0) shown.push_back({before.id, Values(before, {}, {})});
    const std::vector<qint64> added = SaveSetupLines(change, "c_tx",
                                                     {{reminder.id, Values(reminder, editor, MinuteText())}}, shown);
    change.Commit();
    return QString::number(added.empty() ? reminder.id : added.front());
}

void Reminders::Remove(const Rows &reminders)
{
    db_.Change("delete from c_tx where id = any($1::bigint[])", TextsOf(reminders, "id"));
}
