/*
 * Builds the fixed table of buttons for the main window. An entry with makePage gives a page that
 * stays in the window, one with open runs a window of its own. The helpers wrap different page
 * classes into the same callbacks, so the main window needs to know none of their types.
 */
#include "memberhall/main_entries.h"

#include "memberhall/link_status.h"
#include "memberhall/points_list.h"
#include "memberhall/tf_hygl_hycz.h"
#include "memberhall/tf_hygl_xp.h"
#include "memberhall/tf_ic.h"
#include "rules/front_rights.h"
#include "screens/discounts/tfsys_agio.h"
#include "screens/members/memberhall_setup.h"
#include "screens/members/tf_hygl.h"
#include "screens/members/tf_ycdl.h"
#include "screens/members/tfsys_member.h"
#include "screens/messages/tf_sms.h"

namespace memberhall {

namespace {

// Only this page gives a follow callback, so the other pages don't react to an exchange of
// members.
MainEntry::Page RegisterPage()
{
    auto *page = new TF_hygl(membersOfMemberhall);
    return {page, [page] { page->Load(); }, [page] { page->Follow(); }};
}

template <class List> MainEntry::Page ReportPageOf()
{
    auto *page = new List;
    return {page, [page] { page->Query(); }};
}

template <class Schemes> MainEntry::Page SetupPageOf()
{
    // FormShow runs once here because a new page must come with its rows; later visits reach it
    // through load.
    auto *page = new Schemes(DM().db, memberhallSetup);
    page->FormShow();
    return {page, [page] { page->FormShow(); }};
}

} // namespace

const std::vector<MainEntry> &MainEntries()
{
    // The list is static because the main window uses the addresses of the entries as keys; a copy
    // or a rebuilt list would not match them.
    static const std::vector<MainEntry> entries = {
        {.caption = "会员管理", .icon = "employees", .makePage = RegisterPage},
        {.caption = "充值管理", .icon = "member", .makePage = ReportPageOf<TF_Hygl_hycz>},
        {.caption = "积分管理", .icon = "promotion", .makePage = ReportPageOf<PointsList>},
        {.caption = "会员设置", .icon = "settings", .makePage = SetupPageOf<tfsys_member>},
        {.caption = "优惠方案",
         .icon = "gift",
         .right = memberhallSetup.rights.discountPlans,
         .makePage = SetupPageOf<tfsys_agio>},
        {.caption = "小票设置",
         .icon = "receipt",
         .right = {Module::Members, 36, "打印小票设置"},
         .open = [] { TF_hygl_xp().exec(); }},
        {.caption = "IC卡设置", .icon = "wireless", .open = [] { TF_ic().exec(); }},
        {.caption = "短信设置",
         .icon = "text-message",
         .right = FrontRight::stationSetup,
         .open =
             [] {
                 TF_SMS window(DM(), LinkStatus::ShowSmsStatus);
                 window.GuardSending();
                 window.exec();
             }},
        {.caption = "远程连接", .icon = "branches", .open = [] { TF_ycdl(DM().db).Run(); }},
    };
    return entries;
}

} // namespace memberhall
