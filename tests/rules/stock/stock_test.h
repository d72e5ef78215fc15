/*
 * Sets up the common ground of the stock tests: a demonstration database with a second warehouse,
 * a customer and a supplier whose code is looked up. Tests build lines, wrap them in an entry and
 * post it, then read the stored rows back as short strings that can be compared at a glance. The
 * readers go straight to the tables by SQL, so they check the posting without relying on the
 * queries under test.
 */
#pragma once

#include "rules/stock/stock_filter.h"
#include "rules/stock/stock_posting.h"
#include "tests/support/books.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

// The demonstration restaurant's stock, with an empty second warehouse and a customer.
// In the first one lie 20 of "101" at 12, 30 of "102" at 18, 120 of "107" at 4.
class StockTest : public DataModuleTest {
protected:
    using Doc = StockDocumentType;

    // The members are initialised before this body runs, so bar and customer can be used here. The
    // supplier's code is read from the database, while its name is fixed below; the two must
    // belong to the same partner.
    explicit StockTest(Prompts *boxes = nullptr) : DataModuleTest(TestDatabase::Demonstration, boxes)
    {
        dm.db.Execute("insert into s_ckxx (ckxx_bh, ckxx_mc) values ($1, $2)", bar.code, bar.name);
        dm.db.Execute("insert into s_wldw (wldw_bh, wldw_lx, wldw_mc, wldw_lxr) values ($1, 1, $2, '老周')",
                      customer.code, customer.name);
        dm.db.Execute("update s_wldw set wldw_lxr = '老王' where wldw_lx = 0");
        supplier.code = Value("select wldw_bh from s_wldw where wldw_lx = 0");
    }

    static DocumentLine Line(const QString &goods, const char *quantity, const char *price)
    {
        // Goods not in the map are counted in 斤. A test that posts goods with another unit must
        // add them here.
        const QString unit = QMap<QString, QString>{{"107", "瓶"}, {"108", "听"}}.value(goods, "斤");
        return DocumentLine{{goods}, "货" + goods, unit}.Entered(Money(price), {.base = Quantity(quantity)}, {});
    }
    // Of today, in the first warehouse, not paid; a transfer leads to the second.
    StockEntry Entry(Doc::Code type, const DocumentLines &lines) const
    {
        const Counterparty kind = Doc::Of(type).counterparty;
        // Indexed by the value of Counterparty, so the order here must follow that enum.
        const Named counterparties[] = {{}, supplier, customer, kitchen};
        return {.type = type,
                .date = today.From(),
                .warehouse = main,
                .receiver = bar,
                .counterpartyKind = kind,
                .counterparty = counterparties[int(kind)],
                .handler = "王小梅",
                .lines = lines,
                .isMeant = true};
    }
    QString Post(Doc::Code type, const DocumentLines &lines) { return PostStockEntry(dm.db, Entry(type, lines)); }

    QString Stock(const Named &warehouse, const QString &goods) // "quantity cost"; empty without a row
    {
        return Value(
            "select concat(trim_scale(kc_sl), ' ', trim_scale(kc_cbj)) from s_kc where kc_ckbh = $1 and kc_spbh = $2",
            warehouse.code, goods);
    }
    // concat_ws leaves out nulls, so a null column would move the later figures one place to the
    // left.
    QString StoredLines(const QString &number) // "type goods quantity amount cost stock, …"
    {
        return Value("select string_agg(concat_ws(' ', djmx_lx, djmx_spbh, trim_scale(djmx_zsl), trim_scale(djmx_zje), "
                     "trim_scale(djmx_cb), trim_scale(djmx_dqsl)), ', ' order by id) from s_djmx where djmx_bh = $1",
                     number);
    }
    // An empty text keeps its place between the bars, as in "10||0|0|31|…", where there is no
    // partner.
    QString StoredHeader(const QString &number) // "type|partner|payable|paid|quantity|warehouses|remark"
    {
        return Value("select concat_ws('|', djxx_lx, djxx_ywdwmc, trim_scale(djxx_yfje), trim_scale(djxx_sfje), "
                     "trim_scale(djxx_sl), djxx_rkckbh, djxx_ckckbh, djxx_bz) from s_djxx where djxx_bh = $1",
                     number);
    }
    QString Logged()
    {
        return Value("select string_agg(xtrz_nr, ' / ' order by id) from c_xtrz where xtrz_mkmc = '库存管理'");
    }
    QString Unbalanced() { return Books(dm.db).Disagreements(Books::Stock); }

    // Number("RK", 1) gives "RK", today's date as eight digits, "0001" and "00001".
    static QString Number(const char *series, int count)
    {
        return series + QDate::currentDate().toString("yyyyMMdd") + "0001" +
               QString::number(count).rightJustified(5, '0');
    }
    // "a b, a b"; decimals in their shortest form.
    static QString Listed(const Rows &rows, std::initializer_list<const char *> columns)
    {
        QStringList lines;
        for (const Row &row : rows) {
            QStringList cells;
            for (const char *column : columns) {
                // Texts without a point are left alone, so a code such as "00000000000001" keeps
                // its zeros. "2.50" becomes "2.5", and a text with a point that is no number stays
                // as it is.
                const auto number = row.Text(column).contains('.') ? Money::Parse(row.Text(column)) : std::nullopt;
                cells << (number ? number->Shortest() : row.Text(column));
            }
            lines << cells.join(' ');
        }
        return lines.join(", ");
    }

    // main and kitchen have the same code, but one is used as a warehouse and the other as a
    // counterparty.
    const Named main{"00000000000001", "默认仓库"}, bar{"B", "吧台仓库"}, kitchen{"00000000000001", "默认出品部"},
        customer{"K", "幼儿园"};
    // Not const, because the constructor fills in the code.
    Named supplier{"", "城南粮油批发"};
    const StockFilter today{DateRange::Of(Period::Today)};
};
