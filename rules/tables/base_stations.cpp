/*
 * Lists, checks and saves base stations. Handsets hold a copy of their station's number and port
 * instead of its id, so a change of port has to be carried over to them in the same transaction.
 */
#include "rules/tables/base_stations.h"

#include "rules/setup_row.h"

namespace {

QString Description(const BaseStation &station)
{
    return QString::number(station.number) + "号基站，接口：" + station.serialPort;
}

void Add(Transaction &change, const BaseStation &station)
{
    // A conflict stores nothing and returns 0. This catches a station that another operator added
    // after IsTaken was asked.
    const int stored = change.Execute(
        "insert into c_jzsz (jzsz_bh, jzsz_jk, jzsz_bz) values ($1, $2, $3) on conflict do nothing", station.number,
        station.serialPort, Description(station));
    if (stored == 0) throw Error(station.TakenText());
}

void Move(Transaction &change, const BaseStation &station)
{
    // Locks the row and keeps the old port, which is needed below to find the handsets. No port
    // means that the row is gone.
    const QString before = change.Value("select jzsz_jk from c_jzsz where id = $1 for update", station.id);
    if (before.isEmpty()) throw Error("该记录已被其他操作员删除，无法保存！");
    change.Execute("update c_jzsz set jzsz_jk = $2, jzsz_bz = $3 where id = $1", station.id, station.serialPort,
                   Description(station));
    // When station 2 goes from COM1 to COM3, handsets with 2 and COM1 follow, while those with 1
    // and COM1 stay. The number itself isn't changed by Move, as the handsets are found by it.
    change.Execute("update c_dcbsz set dcbsz_jcjk = $3 where dcbsz_jzbh = $1 and dcbsz_jcjk = $2", station.number,
                   before, station.serialPort);
}

} // namespace

QString BaseStation::TakenText() const
{
    return "编号为：" + QString::number(number) + "连接端口为：" + serialPort + "的基站已经存在。请检查确认！";
}

Rows BaseStations::List() const { return db_.Query("select * from c_jzsz order by jzsz_bh, id"); }

bool BaseStations::IsTaken(const BaseStation &station) const
{
    // With 1 on COM1 stored, a new 2 on COM1 is free, but an existing station can't be moved to
    // COM1.
    if (station.id.isEmpty())
        return db_.First("select 1 from c_jzsz where jzsz_bh = $1 and jzsz_jk = $2", station.number, station.serialPort)
            .has_value();
    return db_.First("select 1 from c_jzsz where id <> $1 and jzsz_jk = $2", station.id, station.serialPort)
        .has_value();
}

void BaseStations::Save(const BaseStation &station)
{
    Transaction change(db_);
    if (station.id.isEmpty()) Add(change, station);
    else Move(change, station);
    change.Commit();
}

void BaseStations::Remove(const SeenRow &station) { RemoveSetupRow(db_, "c_jzsz", station); }
