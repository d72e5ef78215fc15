/*
 * Puts together the column sets that the inventory's grids share. Small sets are built first,
 * marked with a band and joined in order, so the order of the parts is the order on screen.
 */
#include "stockroom/common/columns.h"

#include "rules/stock/stock_document_type.h"

namespace stockroom {

Column TypeColumn(const QString &caption, const QByteArray &field)
{
    // The field name is captured by value, since the grid calls this function long after
    // TypeColumn has returned.
    return {caption, field,
            Computed{[field](const Row &row) { return StockDocumentType::Of(row.Int(field)).caption; }}};
}

Columns InBand(const QString &band, Columns columns)
{
    for (Column &column : columns) column.band = band;
    return columns;
}

Columns Joined(std::initializer_list<Columns> parts)
{
    Columns all;
    for (const Columns &part : parts) all.insert(all.end(), part.begin(), part.end());
    return all;
}

Columns LineColumns(const Columns &before)
{
    const auto unit = [](const QString &band, const QByteArray &name, const QByteArray &count) {
        return InBand(band, {{"单位", name}, Summed("数量", count, Shortest{})});
    };
    const Columns goods{{"物料编号", "bh"},
                        {"名称", "mc"},
                        {"单位", "dw"},
                        {"单价", "dj", Amount{}},
                        Summed("数量", "sl", Shortest{}),
                        Summed("总金额", "zje")};
    Columns columns = Joined({InBand("基本信息", Joined({before, goods})), unit("基本单位", "jbdw", "jbsl"),
                              unit("小单位", "xdw", "xsl"), unit("大单位", "ddw", "dsl")});
    // The row count goes under whichever column comes first: the item number normally, or the
    // first of the columns passed in. With one such column there are 13 in all, 1 + 6 + 2 + 2 + 2.
    columns.front().footer = Footer::Count;
    return columns;
}

Columns CountColumns(const QString &stockCaption)
{
    Columns columns{Counted("商品编码", "bh"),    {"商品名称", "mc"},
                    {"商品类型", "lx"},           {"基本单位", "dw"},
                    {"成本单价", "dj", Amount{}}, Summed(stockCaption, "kcsl", threeDecimals)};
    for (Column counted : {Summed("盘点数量", "pdsl", threeDecimals), Summed("盈亏数量", "yksl", threeDecimals),
                           Summed("盈亏金额", "ykje")}) {
        // Blank only if the row has pdzt and it is off. Rows without that field show their
        // figures, so the same columns also serve lists that don't carry it.
        counted.isBlank = [](const Row &goods) { return goods.Has("pdzt") && !goods.Flag("pdzt"); }; // not counted yet
        columns.push_back(std::move(counted));
    }
    return columns;
}

} // namespace stockroom
