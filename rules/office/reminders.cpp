#include "rules/office/reminders.h"

#include "core/moment_text.h"

namespace {

const QString withNames = "select * from (select c_tx.*, czy_mc, case tx_txdx when $1 then $2 else czy_mc end as txdx, "
                          "coalesce(($3::citext[])[tx_txfs], ($3::citext[])[6]) as txfs "
                          "from c_tx left join c_czy on czy_bh = tx_txdx) reminders ";

} // namespace

Rows Reminders::Find(const DateRange &edited, const QString &text) const
{
    return db_.Query(
        withNames + "where left(tx_tjsj, 16) between $4 and $5 and (tx_txnr like $6 or czy_mc like $6 or txfs like $6) "
                    "order by id",
        Reminder::everybody, Reminder::everybodyName, ReminderKindNames(), edited.FirstMinute(), edited.LastMinute(),
        '%' + LikeText(text) + '%');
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

Rows Reminders::Addressees() const { return db_.Query("select czy_bh, czy_mc from c_czy order by czy_bh"); }

QString Reminders::Save(const Reminder &reminder, const QString &editor)
{
    Transaction change(db_);
    if (reminder.tx_txdx != Reminder::everybody &&
        !change.First("select 1 from c_czy where czy_bh = $1 for share", reminder.tx_txdx))
        throw Error("该提醒对象已被删除，请重新选择！");
    const QString id = reminder.id.isEmpty() ? change.Value("insert into c_tx default values returning id")
                                             : reminder.id;
    const int changed = change.Execute(
        "update c_tx set tx_txsj = $2, tx_txfs = $3, tx_txdx = $4, tx_txnr = $5, tx_czy = $6, tx_tjsj = $7, "
        "tx_txbz = 0 where id = $1",
        id, reminder.tx_txsj.Text(), int(reminder.tx_txsj.kind), reminder.tx_txdx, reminder.tx_txnr.trimmed(), editor,
        MinuteText());
    if (changed == 0) throw Error("该提醒信息已被其他操作员删除！");
    change.Commit();
    return id;
}

void Reminders::Remove(const Rows &reminders)
{
    QStringList ids;
    for (const Row &row : reminders) ids << row.Text("id");
    db_.Execute("delete from c_tx where id = any($1::bigint[])", ids);
}
