/*
 * Builds a settings page from a list of discount plans and, where the variant has them, a list of
 * special prices. Each list is a ListPage::Description whose callbacks read rows or open a dialog
 * when the list runs them. The special-price description starts from SpecialPriceList and replaces
 * parts of it, and its add command takes the menu from that list's own filter or current row. The
 * callbacks hold references to the database and to this page, so both must outlive the lists.
 */
#include "screens/discounts/tfsys_agio.h"

#include "rules/catalogue/meal_periods.h"
#include "rules/catalogue/menus.h"
#include "rules/catalogue/special_price_setup.h"
#include "rules/chain/scheme_download.h"
#include "screens/discounts/tfagioplan.h"
#include "screens/discounts/tfspecprice.h"
#include "screens/download_button.h"

tfsys_agio::tfsys_agio(Database &db, const SetupVariant &variant) : SetupPage("优惠、促销设置", variant), plans_(db)
{
    // The download button below captures this reference, so the list has to stay in place for as
    // long as the button does.
    ListPage &plans = AddList(EditDiscountPlan(db));
    if (variant.downloadsSchemes)
        plans.AddToBar(new DownloadButton(variant.rights.discountPlans, "下载总店优惠方案", DownloadDiscountPlans,
                                          [&plans] { plans.Load(); }));
    // specials_ stays null without this list. MenuInView uses it without a null test, which works
    // because only this list's add command calls it, after AddList has returned.
    if (variant.specialPrices) specials_ = &AddList(EditSpecialPrice(db));
}

// The dialog tfagioplan serves twice: `edit` runs it, while `inWords` builds it for a row without
// running it and reads its fields as text. A field added to the dialog can thus reach that text
// without a change here.
ListPage::Description tfsys_agio::EditDiscountPlan(Database &db)
{
    return {
        .title = "优惠方案设置 ",
        .what = "优惠方案",
        .right = variant.rights.discountPlans,
        .key = "yhfa_bh",
        .columns = {{"优惠方案名称", "yhfa_mc"},
                    {"折扣比例", "yhfa_zddzbl", Amount{}},
                    {"是否停用", "yhfa_sfjy", CheckBox{}},
                    {"适用时段", "period"},
                    {"起始有效日期", "first_day"},
                    {"终止有效日期", "last_day"}},
        .rows = [this] { return plans_.List(); },
        .edit = [&db, this](const Row *row) { return tfagioplan(db, row, variant).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { plans_.MustBeUnused(row.Text("yhfa_bh")); }),
                      Confirmed("确定要删除该优惠方案信息吗？")},
        .remove = [this](const SeenRow &row) { plans_.Remove(row); },
        .inWords = [&db, this](const Row &row) { return AllText(ReadFields(tfagioplan(db, &row, variant))); },
        .help = HelpText(
            "优惠方案设置",
            "优惠方案，也称为折扣优惠方案，是一套灵活、丰富的折扣条件设置。可以满足用户在不同时间段内，对菜品大类、小类、特殊消费项目设置折扣、"
            "促销条件。",
            "优惠方案可以设置多套。此处设置的优惠方案，在软件中设置“会员类型”、“餐台类型”的时候，可以直接选择。在结账的时候，"
            "也可以手动选择使用哪种优惠方案进行优惠。"),
    };
}

ListPage::Description tfsys_agio::EditSpecialPrice(Database &db)
{
    ListPage::Description list = SpecialPriceList(db);
    list.title = "特价设置 ";
    list.columns = {{"适用菜单", "cd_mc"},
                    {"菜品编码", "tjcp_cpbh"},
                    {"菜品名称", "cpxx_mc"},
                    {"标准特价", "tjcp_bzdj", Amount{}},
                    {"会员特价", "member_special", Amount{}},
                    {"适用星期", "tjcp_xq", Computed{[](const Row &row) { return WeekdayNames(row.Text("tjcp_xq")); }}},
                    {"适用时段", "period"},
                    {"每天限量", "tjcp_txgsl", Shortest{}},
                    {"每桌限量", "tjcp_zxgsl", Shortest{}}};
    list.rows = [&db] { return SpecialPriceSetup(db).List(); };
    // `change` keeps the handler that SpecialPriceList supplied before this assignment replaces
    // it. An existing row still goes to that handler; only a null row, meaning a new entry, opens
    // tfspecprice with the menu in view.
    list.edit = [&db, this, change = list.edit](const Row *row) {
        return row ? change(row) : std::optional(tfspecprice(db, MenuInView()).Run());
    };
    list.filters = {
        {"就餐时段：", "所有时段", "tjcp_sdbh",
         [&db] { return OptionsOf(MealPeriods(db).ByCode(false), "jcsd_bh", "jcsd_mc"); }},
        {"菜单：", "所有菜单", "tjcp_cdbh", [&db] { return OptionsOf(Menus(db).List(), "cd_bh", "cd_mc"); }}};
    list.search = ListSearch{"特价菜品查询：", {"cpxx_jm", "cpxx_mc", "tjcp_cpbh"}, "查询"};
    list.menu = ListPage::Menu{"添加特价菜品", "修改特价菜品", "删除特价菜品"};
    list.help = HelpText(
        "特价设置",
        "项目的特价设置是为了满足企业灵活多变的促销手段。特价项目设置时，可以设置普通特价、会员特价；以及在什么时段，"
        "或者在周几的时候这个特价商品起作用。",
        "特价设置的时候，可以对不同菜单设置不同特价，同时也可以设置每桌或者每台的最多消费数量。");
    return list;
}

// A menu chosen in the filter wins over the menu of the current row.
QString tfsys_agio::MenuInView() const
{
    // Position in list.filters of EditSpecialPrice: 0 is the meal period, 1 the menu. It has to
    // follow if filters are added or moved there.
    constexpr size_t menuFilter = 1;
    if (const QString chosen = specials_->Filters().Choice(menuFilter).Value(); !chosen.isEmpty()) return chosen;
    const auto row = specials_->GetGrid().Current();
    return row ? row->Text("tjcp_cdbh") : QString();
}
