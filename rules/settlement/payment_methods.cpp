/*
 * Lists, saves and removes the rows of c_fkfs and refuses a new one once there are six.
 * MustHaveRoom makes that check on its own, without a lock, and Save repeats it inside its
 * transaction for a new row. PaymentMethod::From and Values map the same columns in opposite
 * directions.
 */
#include "rules/settlement/payment_methods.h"

#include "rules/setup_row.h"

namespace {

constexpr int mostMethods = 6;

void RefuseSeventh(Sql &sql)
{
    if (sql.Value("select count(*) from c_fkfs").toInt() >= mostMethods) throw Error("软件中的收款方式不允许超过6种！");
}

ColumnValues Values(const PaymentMethod &method)
{
    return {
        {"fkfs_mc", method.fkfs_mc}, {"fkfs_srlx", method.fkfs_srlx}, {"fkfs_syfw", method.fkfs_syfw},
        {"fkfs_xh", method.fkfs_xh}, {"fkfs_bz", method.fkfs_bz},     {"fkfs_jy", method.fkfs_jy},
    };
}

} // namespace

PaymentMethod PaymentMethod::From(const Row &row)
{
    return {SeenRow::From(row, "fkfs_bh"), row.Text("fkfs_mc"), row.Int("fkfs_srlx"), row.Text("fkfs_syfw"), row.Int("fkfs_xh"),
            row.Text("fkfs_bz"),           row.Flag("fkfs_jy")};
}

Rows PaymentMethods::List() const { return db_.Query("select * from c_fkfs order by fkfs_bh"); }

void PaymentMethods::MustHaveRoom() const { RefuseSeventh(db_); }

QString PaymentMethods::Save(const PaymentMethod &method, const PaymentMethod &before)
{
    Transaction change(db_);
    if (method.row.IsNew()) {
        change.Execute("lock table c_fkfs in share row exclusive mode"); // another station may be adding one too
        // Counted only once the lock is held, so two stations that both saw five rows can't both
        // add a sixth. Changing an existing row skips the count and still works at six.
        RefuseSeventh(change);
    }
    const QString code = SaveSetupRow(change, "c_fkfs", method.row, Values(method), Values(before));
    change.Commit();
    return code;
}

void PaymentMethods::Remove(const SeenRow &method)
{
    Transaction change(db_);
    RemoveSetupRow(change, "c_fkfs", method);
    change.Commit();
}
