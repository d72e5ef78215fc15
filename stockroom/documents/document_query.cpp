/*
 * Describes a report with three lists over the stored documents of one series and hands it to
 * StockReport. What the user asks for comes back as an Asked, which FilterOf turns into a
 * StockFilter by position, so the filter lists must be made in the order FilterOf expects. The
 * constructor then adds the command that shows a document and, except for transfers, keeps the
 * partner and department filters in step with the chosen type.
 */
#include "stockroom/documents/document_query.h"

#include "core/tdm.h"
#include "rules/receipts/stock_document_print.h"
#include "rules/stock/document_queries.h"
#include "stockroom/common/choices.h"
#include "stockroom/common/columns.h"
#include "stockroom/common/document_lists.h"
#include "ui/forms/commands.h"

namespace stockroom {

namespace {

// Positions in the filter lists that FiltersOf makes; a list added or moved there has to be added
// or moved here as well.
enum FilterList { ByType, ByWarehouse, ByPartner, ByDepartment }; // transfers have the first two
// Positions in the lists of PageOf, compared with ListInFront() and passed to GetGrid().
enum List { Documents, Summary, Lines };

// A transfer has only two filter lists. value() gives an empty default for an index past the end,
// where [] would be out of range, so partner and department simply stay empty.
StockFilter FilterOf(const Asked &asked)
{
    return {.days = asked.days,
            .type = NumberOrAll(asked.chosen[ByType]),
            .warehouse = asked.chosen[ByWarehouse],
            .partner = asked.chosen.value(ByPartner),
            .department = asked.chosen.value(ByDepartment),
            .text = asked.text};
}

ReportFilters::Description FiltersOf(const DocumentProfile &profile)
{
    std::vector<Option> types, departments = DepartmentOptions();
    for (const StockDocumentType &type : StockDocumentType::AllOf(profile.series))
        types.push_back({QString::number(type.code), type.caption});
    // The filter passes on the code of the chosen option, so putting the name there makes the
    // query look for departments by name.
    for (Option &department : departments) department.code = department.name;

    ReportFilters::Description filters{.range = Days("查询日期："),
                                       .search = "查询条件：",
                                       .searchHint = "可以输入单据号、商品编号、商品名称、简码查询"};
    if (profile.IsTransfer()) {
        filters.lists = {{"调拨类型：", "所有类型", types}, WarehouseList("仓库名称：")};
    } else {
        filters.lists = {{"单据类型：", "所有类型", types},
                         WarehouseList(profile.warehouse + "："),
                         {"往来单位：", "所有单位", PartnerNames({})},
                         {"出品部门：", "所有部门", departments}};
    }
    return filters;
}

Columns HeaderColumns(const DocumentProfile &profile)
{
    const Columns transfer{{"出货仓库", "djxx_ckckbh"},
                           {"调入仓库", "djxx_rkckbh"},
                           Summed("单据总额", "djxx_yfje"),
                           Summed("总数量", "djxx_sl", Shortest{})};
    const Columns other{TypeColumn("单据类型", "djxx_lx"), {"往来单位/出品部门", "djxx_ywdwmc"},
                        {profile.warehouse, "ckxx_mc"},    Summed("应付金额", "djxx_yfje"),
                        Summed("实付金额", "djxx_sfje"),   Summed("优惠金额", "djxx_yhje")};
    return DocumentColumns(profile.IsTransfer() ? transfer : other);
}

ReportPage::Description PageOf(const DocumentProfile &profile)
{
    // The row functions below capture this by value. Each has its own copy and can run after
    // PageOf has returned.
    const DocumentQueries queries(DM().db, profile.series);
    const Columns origin{{"单据编号", "djmx_bh"},
                         {profile.IsTransfer() ? "仓库名称" : profile.warehouse, "ckxx_mc"},
                         {"日期", "djmx_rq"}};
    // Stays empty for the other series, so joining it to their columns adds nothing.
    const Columns direction = profile.IsTransfer() ? Columns{TypeColumn("调拨类型", "djmx_lx")} : Columns{};
    // A row of the summary has the goods' number in "bh". Together with the filter it picks the
    // lines to show below that row.
    const ReportPage::Detail linesOfGoods{
        .caption = [](const Row *) { return "该商品的明细"; },
        .columns = LineColumns(origin),
        .rows = [=](const Row &goods,
                    const Asked &asked) { return queries.LinesOfGoods(FilterOf(asked), goods.Text("bh")); },
    };
    return {
        .filters = FiltersOf(profile),
        .lists =
            {
                {
                    .title = "单据表",
                    .columns = HeaderColumns(profile),
                    .rows = [=](const Asked &asked) { return queries.Documents(FilterOf(asked)); },
                    .details = {DocumentLinesDetail(direction)},
                },
                {
                    .title = "汇总表",
                    .columns = {{"商品编号", "bh"},
                                {"名称", "mc"},
                                {"单位", "dw"},
                                Summed("总数量", "sl", threeDecimals),
                                Summed("总金额", "zje")},
                    .rows = [=](const Asked &asked) { return queries.Summary(FilterOf(asked)); },
                    .details = {linesOfGoods},
                },
                {
                    .title = "明细表",
                    .columns = LineColumns(Joined({origin, direction})),
                    .rows = [=](const Asked &asked) { return queries.Lines(FilterOf(asked)); },
                },
            },
    };
}

} // namespace

DocumentQuery::DocumentQuery(const DocumentProfile &profile) : StockReport(profile.word + "查询", PageOf(profile))
{
    const Command view = OnRow("查看单据", "look-into", [this](const Row &row) {
        // The list of documents has the number in djxx_bh, the list of lines in djmx_bh, so the
        // list in front decides which column is read.
        PrintStockDocument(DM(), row.Text(Page().ListInFront() == Documents ? "djxx_bh" : "djmx_bh"));
    });
    QPushButton *viewButton = AddCommand(view);
    // A summary row adds up goods over many documents, so there is no single one to view. For the
    // same reason its grid gets neither the double click nor the view command below.
    Page().onListTurned = [=, this] { viewButton->setEnabled(Page().ListInFront() != Summary); };
    for (const List list : {Documents, Lines}) {
        Page().GetGrid(list).OnDoubleClick(view.run);
        OfferCommands(Page().GetGrid(list), {view, ExportCommand(), PrintCommand()});
    }
    OfferCommands(Page().GetGrid(Summary), {ExportCommand(), PrintCommand()});
    // Transfers have no partner or department list, so FitFiltersToType must not run for them.
    if (profile.IsTransfer()) return;
    connect(&Page().Filters().Choice(ByType), &QComboBox::currentIndexChanged, this,
            [this] { ShowErrorsOf([this] { FitFiltersToType(); }); });
}

// Only those with whom such documents are made can be chosen.
void DocumentQuery::FitFiltersToType()
{
    // Runs when another type is chosen. For all types, type is empty and isMadeWith is false for
    // every kind, so the partner list goes back to all partners and both lists are enabled. For a
    // type made with a supplier, the partner list holds suppliers only and the department is
    // disabled.
    ReportFilters &filters = Page().Filters();
    const auto type = NumberOrAll(filters.Choice(ByType).Value());
    const auto isMadeWith = [&](Counterparty kind) {
        return type && StockDocumentType::Of(*type).counterparty == kind;
    };

    if (isMadeWith(Counterparty::Supplier))
        filters.SetList(ByPartner, {"供货商：", "所有供货商", PartnerNames(Partner::Supplier)});
    else if (isMadeWith(Counterparty::Customer))
        filters.SetList(ByPartner, {"客户名称：", "所有客户", PartnerNames(Partner::Customer)});
    else filters.SetList(ByPartner, {"往来单位：", "所有单位", PartnerNames({})});
    filters.Choice(ByPartner).setEnabled(!type || isMadeWith(Counterparty::Supplier) ||
                                         isMadeWith(Counterparty::Customer));

    ChoiceEdit &department = filters.Choice(ByDepartment);
    department.setEnabled(!type || isMadeWith(Counterparty::Department));
    // Back to the first entry, so a department chosen earlier doesn't go on narrowing the query
    // from a disabled list.
    if (!department.isEnabled()) department.setCurrentIndex(0);
}

} // namespace stockroom
