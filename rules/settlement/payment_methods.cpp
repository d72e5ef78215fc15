#include "rules/settlement/payment_methods.h"

#include "rules/setup_row.h"

namespace {

constexpr int mostMethods = 6;

void RefuseSeventh(Sql &sql)
{
    if (sql.Value("select count(*) from c_fkfs").toInt() >= mostMethods) throw Error("软件中的收款方式不允许超过6种！");
}

} // namespace

PaymentMethod PaymentMethod::From(const Row &row)
{
    return {row.Text("fkfs_bh"), row.Text("fkfs_mc"), row.Int("fkfs_srlx"), row.Text("fkfs_syfw"),
            row.Int("fkfs_xh"),  row.Text("fkfs_bz"), row.Flag("fkfs_jy")};
}

Rows PaymentMethods::List() const { return db_.Query("select * from c_fkfs order by fkfs_bh"); }

void PaymentMethods::MustHaveRoom() const { RefuseSeventh(db_); }

QString PaymentMethods::Save(const PaymentMethod &method)
{
    Transaction change(db_);
    if (method.fkfs_bh.isEmpty()) {
        change.Execute("lock table c_fkfs in share row exclusive mode"); // another station may be adding one too
        RefuseSeventh(change);
    }
    const QString code = SaveSetupRow(change, "c_fkfs", "fkfs_bh", method.fkfs_bh,
                                      {
                                          {"fkfs_mc", method.fkfs_mc},
                                          {"fkfs_srlx", method.fkfs_srlx},
                                          {"fkfs_syfw", method.fkfs_syfw},
                                          {"fkfs_xh", method.fkfs_xh},
                                          {"fkfs_bz", method.fkfs_bz},
                                          {"fkfs_jy", method.fkfs_jy},
                                      });
    change.Commit();
    return code;
}

void PaymentMethods::Remove(const QString &code) { db_.Execute("delete from c_fkfs where fkfs_bh = $1", code); }
