#include "rules/stock/document_queries.h"
#include "rules/stock/goods_search.h"
#include "rules/stock/stocktaking.h"
#include "stockroom/documents/tf_tempsp.h"
#include "tests/bench/bench.h"
#include "tests/stockroom/stockroom_test.h"

#include <QFile>

namespace {

class Stockroom : public StockroomTest {
public:
    Stockroom()
    {
        QFile data(SOURCE_FOLDER "/tests/bench/stock.sql");
        if (!data.open(QFile::ReadOnly)) throw std::runtime_error("stock.sql is missing");
        for (const QString &statement : QString::fromUtf8(data.readAll()).split(";\n")) dm.db.ExecuteScript(statement);
    }
    void TestBody() override {}

    void MeasureLists(Bench &bench)
    {
        const auto close = [this] {
            if (TFbaseform *form = window.Tabs().Current()) form->done(QDialog::Rejected);
            QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        };
        bench.Measure("stock-in form", 85, [&] { Open("库存管理", "入库管理"); }, {close});
        bench.Measure("stock query, 3,000 goods", 200, [&] { Open("库存管理", "库存查询"); }, {close});
        bench.Measure("change query, 300,000 lines", 500, [&] { Open("统计信息", "库存变动查询"); }, {close});
        bench.Measure("count sheet, 3,000 goods", 200, [&] { Click(Open("库存管理", "库存盘点"), "载入商品"); }, {close});
        bench.Measure("stock-outs of a month, by goods", 200, [&] {
            DocumentQueries(dm.db, StockSeries::Out).Summary({{QDate::currentDate().addDays(-30), QDate::currentDate()}});
        });
        stockroom::TF_tempsp picker(main);
        picker.show();
        auto &search = static_cast<QLineEdit &>(Field(picker, "查询条件："));
        bench.Measure("key in the goods picker", 32, [&] {
            QTest::keyClick(&search, search.text().size() < 4 ? Qt::Key_7 : Qt::Key_Backspace);
            QApplication::processEvents();
        });
    }

    void MeasureSavings(Bench &bench)
    {
        DocumentLines lines;
        for (const Row &goods : GoodsSearch(dm.db).Find({})) lines.push_back(DocumentLine::OfGoods(goods, Money("2")));
        lines.resize(20);
        bench.Measure("stock document of 20 lines", 32, [&] { Post(Doc::Purchase, lines); }, {.commits = true});

        Stocktaking stocktaking(dm.db);
        StockCount count{main.code};
        const auto countAll = [&] {
            count.goods.clear();
            for (const Row &goods : stocktaking.Load(main.code, {}))
                count.goods.push_back(CountedGoods::From(goods).CountedAs(goods.Amount("kcsl") + Money("1")));
        };
        bench.Measure("post a count of 3,000 goods", 1000, [&] { stocktaking.Post(count); }, {countAll, true});
    }
};

} // namespace

void MeasureStock(Bench &bench)
{
    Stockroom stockroom;
    stockroom.MeasureLists(bench);
    stockroom.MeasureSavings(bench);
}
