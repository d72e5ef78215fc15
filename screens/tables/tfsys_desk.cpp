/*
 * Describes the three lists of the floor settings: tables, areas and table types. Each description
 * ties columns to functions that read, edit and remove rows through tables_, areas_ or types_, and
 * SetupPage puts each on a tab of its own. Tables get stricter handling than the other two: they
 * must be free, and a TableLock is held while one is changed or removed.
 */
#include "screens/tables/tfsys_desk.h"

#include "core/table_lock.h"
#include "screens/tables/tfdeskarea.h"
#include "screens/tables/tfdeskedit.h"
#include "screens/tables/tfdesktype.h"

namespace {

// The check itself can only return true, so a refusal has to come as an exception out of
// MustBeFree. The action is copied into the check because the check outlives this call.
RowCheck Free(const QString &action)
{
    return [=](const Row &table) {
        TableSetup::MustBeFree(table, action);
        return true;
    };
}

} // namespace

// The tabs stand in the order of these calls. Only the table list is kept, since FormShow has to
// reach its filter.
tfsys_desk::tfsys_desk(Database &db) : SetupPage("餐台信息设置"), tables_(db), areas_(db), types_(db)
{
    tableList_ = &AddList(EditTable());
    AddList(EditArea());
    AddList(EditTableType());
}

void tfsys_desk::FormShow()
{
    // Has to come before SetupPage::FormShow, which loads the lists; otherwise the tables would
    // still be read under the type chosen last time.
    tableList_->Filters().Choice(0).SetValue(""); // all types
    SetupPage::FormShow();
}

ListPage::Description tfsys_desk::EditTable()
{
    return {
        .title = "餐台信息设置 ",
        .what = "餐台",
        .key = "ctxx_bh",
        .columns = {{"餐台编号", "ctxx_bh"},
                    {"餐台名称", "ctxx_mc"},
                    {"餐台类型", "ctlx_mc"},
                    {"餐台区域", "ctqy_mc"},
                    {"餐台状态", "ctxx_ctzt", Choice{"空闲", "占用", "预订", "脏台", "停用", "锁定"}},
                    {"纳客人数", "ctxx_rnrs", Number{}}},
        .rows = [this] { return tables_.List(); },
        .mayChange = Free("修改"),
        .edit = [this](const Row *row) -> std::optional<QString> {
            // A new table has no row yet, so there is nothing to lock or to read again.
            if (!row) return tfdeskedit(tables_, types_, areas_, nullptr).Run();
            // The lock lives until this function returns, and so for the whole time the dialog is
            // open. It is taken before ReadFree, and the dialog gets the row that ReadFree
            // returns, not the older one from the list.
            const TableLock held = TableLock::Take(row->Text("ctxx_mc"));
            // It may have been taken meanwhile.
            const Row table = tables_.ReadFree(SeenRow::From(*row, "ctxx_bh"), "修改");
            return tfdeskedit(tables_, types_, areas_, &table).Run();
        },
        .mayRemove = {Free("删除"), NotUsed([this](const Row &row) { tables_.MustBeUnused(row.Text("ctxx_bh")); }),
                      Confirmed("确定要删除该餐台信息信息吗？")},
        .remove =
            [this](const SeenRow &row) {
                // The lock goes by the table's name, while a removal is handed just a SeenRow, so
                // ReadFree supplies the name first. The lock then lasts until Remove is done.
                const TableLock held = TableLock::Take(tables_.ReadFree(row, "删除").Text("ctxx_mc"));
                tables_.Remove(row);
            },
        .help = HelpText(
            "餐台信息设置",
            "餐台，即宾客在营业场地进行消费前要选择的台位。用户可根据实际情况进行添加设置。\n"
            "    若今后考虑使用点菜宝设备或者平板设备，在设置餐台信息时，餐台的编号长度请保持用三位数字，且不要以数字0开头。",
            "在进行餐台信息录入前，需要先设置好餐台的“区域”、“类型”。"),
        .filters = {{"餐台类型：", "所有类型", "ctxx_ctlxbh",
                     [this] { return OptionsOf(types_.List(), "ctlx_bh", "ctlx_mc"); }}},
        .search = ListSearch{"输入餐台信息查找：", {"ctxx_jm", "ctxx_mc", "ctxx_bh"}, "查找", true},
    };
}

ListPage::Description tfsys_desk::EditArea()
{
    // There is no mayChange here, so an area opens for editing without a check like Free. A null
    // row is passed straight on to the dialog and stands for a new area.
    return {
        .title = "餐台区域设置 ",
        .what = "餐台区域",
        .key = "ctqy_bh",
        .columns = {{"餐台区域名称", "ctqy_mc"}, {"备注", "ctqy_bz"}},
        .rows = [this] { return areas_.List(); },
        .edit = [this](const Row *row) { return tfdeskarea(areas_, row).Run(); },
        .mayRemove = {Confirmed("确定要删除该餐台区域信息吗？")}, // a table in it is found by the removal itself
        .remove = [this](const SeenRow &row) { areas_.Remove(row); },
        .help = HelpText(
            "餐台区域设置",
            "餐台区域，是指对营业场地的分块划定，方便管理。例如，一楼大厅区、二楼包间区、三楼宴会区等。",
            "餐台区域设置后，会显示在主窗口上，用鼠标点后，可以显示出本区域所包含的餐台信息，方便快速操作。"),
    };
}

ListPage::Description tfsys_desk::EditTableType()
{
    // The captions in each Choice follow the stored numbers, so their order must not change. The
    // type dialog saves 0 for a minimum per table and 1 per guest, and 1 or 2 for dishes added per
    // table or per guest, which leaves 0 for none.
    return {
        .title = "餐台类型设置 ",
        .what = "餐台类型",
        .key = "ctlx_bh",
        .columns = {{"类型名称", "ctlx_mc"},
                    {"适用菜单", "cd_mc"},
                    {"最低消费方式", "ctlx_zdxflx", Choice{"每桌", "每人"}},
                    {"服务费方式", "fwffa_mc"},
                    {"促销方案", "yhfa_mc"},
                    {"自动加单方式", "ctlx_zdjdlx", Choice{"无自动加单菜品", "按桌自动加单", "按人数自动加单"}},
                    {"最低消费金额", "ctlx_zdxfje", Amount{}}},
        .rows = [this] { return types_.List(); },
        .edit = [this](const Row *row) { return tfdesktype(types_, row).Run(); },
        .mayRemove = {NotBuiltIn("ctlx_xtnz", "该餐台类型是系统内置数据，不允许删除！"),
                      Confirmed("确定要删除该餐台类型信息吗？")},
        .remove = [this](const SeenRow &row) { types_.Remove(row); },
        .help = HelpText(
            "餐台类型设置",
            "餐台类型，是指对餐台进行分类。不同类型的餐台，可以设置使用哪一种菜单、服务费收取方案、优惠方案。还可以设置此类餐台开台后，"
            "要自动加入到宾客消费单上的消费项目（如，碗、筷、餐巾纸等）。是进行业务管理的重要设置。",
            "餐台类型在设置前，请根据具体业务情况，考虑好如何划分，以免对业务造成影响。另外，若实际业务比较简单，"
            "则此处可以只设置餐台的类型信息，其它菜单、优惠方案等，设置成不使用，即可。"),
    };
}
