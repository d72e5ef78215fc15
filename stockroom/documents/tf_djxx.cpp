/*
 * Lists the stored documents of one type and copies the one the user takes, with its lines, what
 * has already gone back and its refund, into chosen_. The query runs in the constructor, so the
 * list is filled before Run shows the dialog. Run returns an empty optional when the user leaves
 * without choosing.
 */
#include "stockroom/documents/tf_djxx.h"

#include "stockroom/common/document_lists.h"

namespace stockroom {

namespace {

ReportPage::Description PageOf(StockDocumentType::Code type)
{
    const DocumentQueries queries(DM().db, StockDocumentType::Of(type).series);
    return {
        .filters = {.range = Days("查询日期："), .lists = {WarehouseList("仓库名称：")}, .search = "查询条件："},
        .lists = {{
            .columns = DocumentColumns({{"往来单位/出品部门", "djxx_ywdwmc"},
                                        {"仓库名称", "ckxx_mc"},
                                        Summed("单据总额", "djxx_yfje"),
                                        Summed("单据数量", "djxx_sl", threeDecimals)}),
            .rows =
                [=](const Asked &asked) {
                    // The type is fixed by the caller and not asked for. chosen[0] is the
                    // warehouse, the only filter list on this page.
                    return queries.Documents(
                        {.days = asked.days, .type = type, .warehouse = asked.chosen[0], .text = asked.text});
                },
            .details = {DocumentLinesDetail()},
        }},
    };
}

} // namespace

TF_djxx::TF_djxx(StockDocumentType::Code type) : StockReport("单据信息(" + NameOf(type) + ")", PageOf(type))
{
    const Command choose = AddChoosing([=, this](const Row &document) {
        const QString warehouse = document.Text("djxx_rkckbh"); // settlements name it in the other column
        // Both are asked for before the lines are read, and their rows are taken only by the * at
        // the end.
        const LaterRows goneBack = DocumentQueries::GoneBack(DM().db, document.Id());
        const LaterRows refund = Refund::Ask(DM().db, document.Id());
        chosen_ = {.type = type,
                   .id = document.Id(),
                   .counterparty = {document.Text("djxx_ywdwbh"), document.Text("djxx_ywdwmc")},
                   .warehouse = warehouse.isEmpty() ? document.Text("djxx_ckckbh") : warehouse,
                   .lines = LinesFrom(DocumentQueries::LinesOf(DM().db, document.Text("djxx_bh"))),
                   .goneBack = *goneBack,
                   .refund = Refund::From(*refund)};
    });
    OfferCommands(GetGrid(), {choose, ExportCommand(), PrintCommand()});
    Query();
}

std::optional<TF_djxx::Chosen> TF_djxx::Run()
{
    // Blocks until the dialog closes; by then the choosing command has filled chosen_ or left it
    // empty.
    exec();
    return chosen_;
}

} // namespace stockroom
