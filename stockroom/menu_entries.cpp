/*
 * Tables of the main window's buttons. MenuPages() gives the pages that Navigation lays out, and
 * BannerEntries() a short list of queries. An entry pairs its caption, icon, rights and tab name
 * with a factory, so no form exists until the entry's make is called. Forms with a default
 * constructor are made through Make, while the setup pages, which need a database and a variant,
 * are made and prepared through Setup.
 */
#include "stockroom/menu_entries.h"

#include "core/tdm.h"
#include "rules/stock/stock_rights.h"
#include "screens/staff/tfsys_employee.h"
#include "screens/stock/tfsys_goods.h"
#include "screens/stock/tfsys_stock.h"
#include "stockroom/common/stockroom_variant.h"
#include "stockroom/counting/tf_kcpd.h"
#include "stockroom/counting/tf_pdcx.h"
#include "stockroom/documents/document_form.h"
#include "stockroom/opening/tf_khgl_qcjz.h"
#include "stockroom/partners/tf_ghszw.h"
#include "stockroom/partners/tf_kcgl_wldw.h"
#include "stockroom/plans/tf_kcbj.h"
#include "stockroom/plans/tf_kcgl_jhcgd.h"
#include "stockroom/queries/tf_jjfx.h"
#include "stockroom/queries/tf_kcbd.h"
#include "stockroom/queries/tf_kccx.h"
#include "stockroom/tf_report.h"

namespace stockroom {

namespace {

// A plain function, so that its address fits the std::function in MenuEntry. The caller gets the
// new form as a raw pointer.
template <class Form> TFbaseform *Make() { return new Form; }

template <class Page> MenuEntry Setup(const QString &caption, const QString &icon, const Right &right,
                                      const QString &formName, const QString &title)
{
    // Captures by value, because the closure outlives the references that Setup was given. DM() is
    // asked inside it, so the database is looked up when the form is opened and not when the table
    // is built.
    const auto make = [=] {
        // Held by a unique_ptr up to the return, so that an exception from Need or FormShow
        // destroys the half-prepared page.
        auto page = std::make_unique<Page>(DM().db, stockroomVariant);
        page->Need(right);
        page->setWindowTitle(title);
        page->FormShow();
        return page.release();
    };
    return {caption, icon, {right}, formName, make};
}

// The pages and the banner open the same form under the same name; only the rights differ. In
// 库存管理, for example, StockQueryInManagement is asked first and StockQuery after it.
MenuEntry StockQuery(const std::vector<Right> &rights)
{
    return {"库存查询", "search", rights, "F_kccx", Make<TF_kccx>};
}

MenuEntry ChangeQuery(const QString &caption, const std::vector<Right> &rights)
{
    return {caption, "clock", rights, "F_kcbd", Make<TF_kcbd>};
}

} // namespace

std::vector<MenuPage> MenuPages()
{
    // An empty form name, as with 仓库设置 and 报表设计, makes the form a window of its own instead of a
    // tab.
    return {
        {"库存管理",
         "stock",
         "F_kcgl",
         {
             {"计划采购单", "booking", {StockRight::PurchasePlans}, "F_kcgl_jhcgd", Make<TF_kcgl_jhcgd>},
             {"库存调拨", "transfer", {StockRight::Transfer}, "F_kcdb", Make<TF_kcdb>},
             {"库存报警", "bell", {StockRight::Alarm}, "F_kcbj", Make<TF_kcbj>},
             {"库存盘点", "serving-check", {StockRight::Stocktaking}, "F_kcpd", Make<TF_kcpd>},
             {"入库管理", "import", {StockRight::StockIn}, "F_rk", Make<TF_rk>},
             {"出库管理", "export", {StockRight::StockOut}, "F_ck", Make<TF_ck>},
             StockQuery({StockRight::StockQueryInManagement, StockRight::StockQuery}),
             {"盘点查询", "list", {StockRight::CountQuery}, "F_pdcx", Make<TF_pdcx>},
         }},
        {"统计信息",
         "reports",
         "F_tjfx",
         {
             {"供货商账务", "bills", {StockRight::SupplierAccounts}, "F_ghszw", Make<TF_ghszw>},
             {"进价分析", "reports", {StockRight::PriceAnalysis}, "F_jjfx", Make<TF_jjfx>},
             ChangeQuery("库存变动查询", {StockRight::ChangeQueryInStatistics}),
             StockQuery({StockRight::StockQueryInStatistics, StockRight::StockQuery}),
         }},
        {"系统设置",
         "settings",
         "F_xtsz",
         {
             Setup<tfsys_stock>("仓库设置", "warehouse", StockRight::Warehouses, {}, "仓库设置"),
             {"往来单位", "member", {StockRight::Partners}, "F_kcgl_wldw", Make<TF_kcgl_wldw>},
             Setup<tfsys_goods>("货品或计价单位", "goods", StockRight::Goods, "Fsys_goods", "物料设置"),
             Setup<tfsys_employee>("员工设置", "employees", StockRight::Employees, "FSYS_employee", "员工管理"),
             {"期初建账", "basics", {StockRight::OpeningBalances}, "F_khgl_qcjz", Make<TF_khgl_qcjz>},
             {"报表设计", "receipt", {StockRight::Templates}, {}, Make<TF_report>},
         }},
    };
}

std::vector<MenuEntry> BannerEntries()
{
    // The change query asks for two rights here, but in 统计信息 for ChangeQueryInStatistics alone.
    return {StockQuery({StockRight::StockQuery}),
            ChangeQuery("变动查询", {StockRight::ChangeQuery, StockRight::ChangeQueryInStatistics})};
}

} // namespace stockroom
