/*
 * Links bills into groups by two columns of the bill, the mark and the master's number, which Mark
 * always writes together. Groups stay flat: each member names the master directly. Joining and
 * leaving work on locked bill rows, inside the caller's transaction.
 */
#include "rules/tables/bill_groups.h"

void BillGroups::Mark(Transaction &change, const QString &bill, const QString &mark, const QString &master)
{
    change.Execute("update c_bkkd set bkkd_sfbd = $1, bkkd_zdbh = $2 where bkkd_bh = $3", mark, master, bill);
}

void BillGroups::Lock(Transaction &change)
{
    // The key is just a fixed one that all callers share. PostgreSQL releases the lock when the
    // transaction ends, so there is no unlock.
    change.ExecuteLater("select pg_advisory_xact_lock(hashtext('bkkd_zdbh'))");
}

void BillGroups::Begin(Transaction &change, OpenBill &bill) const
{
    // Sets the object as well as the row, since AddMember reads the master from it right
    // afterwards.
    bill.groupMark = GroupMark::Master;
    bill.master = bill.number;
    Mark(change, bill.number, bill.groupMark, bill.master);
}

void BillGroups::AddMember(Transaction &change, const QString &host, OpenBill &bill) const
{
    Lock(change);
    const auto row = change.First("select * from c_bkkd where bkkd_bh = $1 and bkkd_sfzd = 1 for update", host);
    if (!row) throw Error("该账单已经结账或取消，不能增加餐台！");
    OpenBill hostBill = OpenBill::From(*row);
    // A host that is already a member passes on its own master. If 12 stood alone, it becomes
    // master 12 and the new bill gets 12 too; if 12 belongs to 10, the new bill gets 10.
    if (!hostBill.IsLinked()) Begin(change, hostBill);

    bill.groupMark = GroupMark::Member;
    bill.master = hostBill.master;
    Mark(change, bill.number, bill.groupMark, bill.master);
}

void BillGroups::TakeOut(Transaction &change, const OpenBill &bill) const
{
    // Locks the whole group in the order of numbers. The caller must have taken Lock before, or
    // the group could grow meanwhile.
    const Rows group = change.Query(
        "select * from c_bkkd where bkkd_zdbh = $1 and bkkd_sfzd = 1 order by bkkd_bh for update", bill.master);
    std::vector<OpenBill> rest;
    for (const Row &row : group)
        if (OpenBill other = OpenBill::From(row); other.number != bill.number) rest.push_back(std::move(other));

    Mark(change, bill.number, GroupMark::Alone, "");
    // Of 12, 13 and 14 with master 12: when 12 leaves, 13 becomes master and 14 its member. When
    // 14 leaves, nothing changes for the others. Of two bills, the one left stands alone.
    if (rest.size() == 1) Mark(change, rest.front().number, GroupMark::Alone, "");
    else if (bill.groupMark == GroupMark::Master)
        for (const OpenBill &other : rest)
            Mark(change, other.number, other.number == rest.front().number ? GroupMark::Master : GroupMark::Member,
                 rest.front().number);
}

QStringList BillGroups::NamesToLock(const OpenBill &bill) const
{
    if (!bill.IsLinked()) return {bill.tableName};
    QStringList names;
    for (const Row &row : db_.Query("select bkkd_zctmc from c_bkkd where bkkd_zdbh = $1 order by bkkd_bh", bill.master))
        if (const QString name = row.Trimmed("bkkd_zctmc"); !names.contains(name, Qt::CaseInsensitive)) names << name;
    return names;
}
