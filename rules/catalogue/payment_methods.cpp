/*
 * Keeps the house's payment methods, each tied to one of six fixed places that also index Tender
 * and the lists of names. New methods take a free place under a table lock, and edits leave the
 * place as it is. The queries for offered methods and for names are kept apart from the functions
 * that read their rows, so a caller can run them itself and pass the result on.
 */
#include "rules/catalogue/payment_methods.h"

#include "rules/setup_row.h"

namespace {

constexpr int mostMethods = 6;

// Called without a lock by MustHaveRoom as an early answer, and again in Save, where the lock
// makes the count binding.
void RefuseSeventh(Sql &sql)
{
    if (sql.Value("select count(*) from c_fkfs").toInt() >= mostMethods) throw Error("软件中的收款方式不允许超过6种！");
}

// For one without a name.
QString UsualName(int place)
{
    static const QStringList names = {"现金", "储值卡", "银行卡", "代金券", "其它1", "其它2"};
    return names.value(place);
}

QString NameOf(const Row &method)
{
    const QString name = method.Trimmed("fkfs_mc");
    return name.isEmpty() ? UsualName(method.Int("fkfs_wz")) : name;
}

ColumnValues Values(const PaymentMethod &method)
{
    return {
        {"fkfs_mc", method.name},  {"fkfs_srlx", method.incomeKind}, {"fkfs_syfw", method.uses},
        {"fkfs_xh", method.order}, {"fkfs_bz", method.remark},       {"fkfs_jy", method.isStopped},
    };
}

} // namespace

PaymentMethod PaymentMethod::From(const Row &row)
{
    return {SeenRow::From(row, "fkfs_bh"),
            row.Text("fkfs_mc"),
            row.Int("fkfs_srlx"),
            row.Text("fkfs_syfw"),
            row.Int("fkfs_xh"),
            row.Text("fkfs_bz"),
            row.Flag("fkfs_jy")};
}

std::optional<PaymentWay> WithdrawnWay(const PaymentWays &shown, const PaymentWays &offered,
                                       const std::function<Money(Tender)> &paid)
{
    // Ways that took nothing are passed over. The others are compared by tender and name, so a
    // renamed way counts as withdrawn although its place is still offered.
    for (const PaymentWay &way : shown)
        if (paid(way.tender) != Money{} && std::ranges::find(offered, way) == offered.end()) return way;
    return {};
}

bool HasOwnName(const QString &way) { return !way.startsWith("其它"); }

QString TakingsCaption(const QStringList &names, Tender tender)
{
    // The list is indexed by tender and must reach that far. "微信" gives "微信收款", while "其它2" gives
    // "其它收款2", with the number at the end.
    const QString &name = names[int(tender)];
    if (HasOwnName(name)) return name + "收款";
    return tender == Tender::Other1 ? "其它收款1" : "其它收款2";
}

Rows PaymentMethods::List() const { return db_.Query("select * from c_fkfs order by fkfs_bh"); }

void PaymentMethods::MustHaveRoom() const { RefuseSeventh(db_); }

QString PaymentMethods::Save(const PaymentMethod &method, const PaymentMethod &before)
{
    Transaction change(db_);
    ColumnValues values = Values(method);
    if (method.row.IsNew()) {
        // This lock excludes itself and other writers but not plain reads. It must come before
        // both the count and the search for a place, or two stations could take the same one.
        change.Execute("lock table c_fkfs in share row exclusive mode"); // another station may be adding one too
        RefuseSeventh(change);
        // The lowest free place: with 0, 1 and 3 taken it is 2. It is added for new methods only,
        // so an edit can't move a method to another tender.
        values.push_back({"fkfs_wz", change.Value("select min(place) from generate_series(0, 5) place "
                                                  "where place not in (select fkfs_wz from c_fkfs)")});
    }
    const QString code = SaveSetupRow(change, "c_fkfs", method.row, values, Values(before));
    change.Commit();
    return code;
}

void PaymentMethods::Remove(const SeenRow &method)
{
    Transaction change(db_);
    // Read first, because payments refer to the place and not to the code, and the row that links
    // the two is deleted next.
    const QString place = change.Value("select fkfs_wz from c_fkfs where fkfs_bh = $1", method.code);
    RemoveSetupRow(change, "c_fkfs", method);
    // A new way would take over its place, and with it what was paid there and may still be paid back.
    if (change.First("select 1 from c_skjl where skjl_fkfs = $1 limit 1", place))
        throw Error("该付款方式已经收过款，不能删除！不再使用时，请在修改窗口勾选“停止使用”。");
    change.Commit();
}

// False sorts before true, so place 0, cash, leads whatever its order number. The uses are split
// at the commas and compared as whole captions, not as parts of the text.
const QString PaymentMethods::offeredQuestion =
    "select fkfs_wz, fkfs_mc from c_fkfs where fkfs_jy = 0 "
    "and $1::text = any(string_to_array(fkfs_syfw::text, ',')) order by fkfs_wz <> 0, fkfs_xh, id";

PaymentWays PaymentMethods::OfferedIn(const Rows &methods)
{
    PaymentWays ways;
    for (const Row &method : methods) ways.push_back({Tender(method.Int("fkfs_wz")), NameOf(method)});
    return ways;
}

const QString PaymentMethods::namesQuestion = "select fkfs_wz, fkfs_mc from c_fkfs";

QStringList PaymentMethods::NamesIn(const Rows &methods)
{
    QStringList names;
    // Starting from the usual names fills all six positions, even those without a method. Each
    // stored place must lie within 0 to 5, since it indexes this list directly.
    for (int place = 0; place < mostMethods; ++place) names << UsualName(place);
    for (const Row &method : methods) names[method.Int("fkfs_wz")] = NameOf(method);
    return names;
}
