/*
 * Describes a page of count and time plans with the items of the chosen plan beneath it. Plans
 * builds the main list and takes its detail list from Items; ListPage runs both through the
 * closures in these descriptions. Changes to an item go through ChangeItem, which adds a log
 * entry, while removals go straight to PackagePlans.
 */
#include "screens/members/tf_hyjc.h"

#include "core/setting_log.h"
#include "core/system_log.h"
#include "rules/chain/scheme_download.h"
#include "screens/download_button.h"
#include "screens/members/tf_hyjc_add.h"
#include "screens/members/tf_hyjc_jcxm.h"
#include "screens/setup_page.h"

namespace {

// Returns the id of the changed item, which is the key of the detail list, or nothing if the
// dialog gave no item.
std::optional<QString> ChangeItem(Database &db, const Row &row, const SetupVariant &variant)
{
    const PackageItem old = PackageItem::From(row);
    const auto item = TF_hyjc_jcxm(variant, old, row.Text("dw")).Ask();
    if (!item) return {};
    // Built from the old and the new item before the change and alive until the function returns,
    // so it spans the call to ChangeItem. It covers the description and the count taken each time:
    // from 1 to 2 is given as "1" and "2".
    const SettingLog log("修改计次计时项目",
                         ChangesText({{"项目[" + old.name + "]", old.description, item->description},
                                      {"单次扣除", QString::number(old.eachTime), QString::number(item->eachTime)}}));
    // The old item goes along with the new one, so PackagePlans gets both the state that was shown
    // and the wanted one.
    PackagePlans(db).ChangeItem(*item, old);
    return row.Text("id");
}

// The detail list follows the chosen plan: its rows are looked up by hyjc_bh, the key of the main
// list.
ListPage::Detail Items(Database &db, const SetupVariant &variant)
{
    // Items can be changed and removed here but not added. The edit closure relies on that when it
    // dereferences row without a check: allowing additions in edits would need a branch for null
    // first.
    return {
        .caption =
            [](const Row *plan) {
                // Without a chosen plan the caption is empty. Otherwise it starts with the plan's
                // name in brackets.
                return plan ? "[" + plan->Text("hyjc_mc") + "]计次方式中包括的计次计时项目" : QString();
            },
        .rows = [&db](const Row &plan) { return PackagePlans::Items(db, plan.Text("hyjc_bh")); },
        .list = {.what = "计次计时项目",
                 .key = "id",
                 .columns = PackageItemColumns(),
                 .edit = [&db, variant](const Row *row) { return ChangeItem(db, *row, variant); },
                 .mayRemove = {Confirmed(variant.asksWhether ? "是否要删除该计次计时项目吗？"
                                                             : "确定要删除该计次计时项目吗?")},
                 .remove = [&db](const SeenRow &row) { PackagePlans(db).RemoveItem(row); },
                 .gridKeys = false,
                 .edits = ListPage::Edits::OnlyChange,
                 .menu = ListPage::Menu{.replacesButtons = true}},
    };
}

// As the closures outlive this call, db is held by reference and must outlive the page, whereas
// edit has its own copy of variant.
ListPage::Description Plans(Database &db, const SetupVariant &variant)
{
    // The confirmation wording is chosen once, when the page is built, and not at each removal.
    return {
        .title = "会员计次设置 ",
        .what = "计次或计时方式",
        .right = variant.rights.packages,
        .key = "hyjc_bh",
        .columns = {{"计次或计时名称", "hyjc_mc"},
                    {"最低充值金额", "hyjc_zdczje", Amount{}},
                    {"当前状态", "hyjc_zt", Choice{"禁用", "可用"}}},
        .rows = [&db] { return PackagePlans(db).List(); },
        .edit = [&db, variant](const Row *row) { return TF_hyjc_add(db, row, variant).Run(); },
        .mayRemove = {Confirmed(variant.asksWhether ? "是否要删除该计次或计时信息？" : "是否要删除该计次或计时信息?")},
        .remove = [&db](const SeenRow &row) { PackagePlans(db).Remove(row); },
        .gridKeys = variant.gridKeys,
        .help = HelpText(
            "会员计次设置", "会员计次设置，是指设置会员可以消费的计次、计时项目。",
            "这里设置好之后，在会员管理模块，对会员进行计次、计时充值的时候，可以不再逐个选择项目，而是进行直接选择。"),
        .details = {Items(db, variant)},
        .heading = "所有计次或计时方式",
        .menu = ListPage::Menu(),
    };
}

} // namespace

// The button exists only where the variant downloads schemes. It carries the same right as the
// list, and reloads the list through Load so that downloaded plans appear.
TF_hyjc::TF_hyjc(Database &db, const SetupVariant &variant) : ListPage(Plans(db, variant))
{
    if (variant.downloadsSchemes)
        AddToBar(new DownloadButton(variant.rights.packages, "下载总店计次计时设置", DownloadCountPackages,
                                    [this] { Load(); }));
}
