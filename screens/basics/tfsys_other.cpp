/*
 * Builds the page for basic data: a list tab for each sort of record and one tab for the midnight
 * period. The constructor creates the stores on one database, and the Edit methods each return a
 * ListPage::Description that tells a list what to show and which functions to call for reading,
 * editing and removing. Those functions refer to the page's own members, so they must not be
 * called once the page is gone. FormShow brings the page up to date whenever it is shown.
 */
#include "screens/basics/tfsys_other.h"

#include "core/setting_log.h"
#include "core/system_log.h"
#include "screens/basics/midnight_tab.h"
#include "screens/basics/tfalldayplan.h"
#include "screens/basics/tfhourplan.h"
#include "screens/basics/tfmakerequest.h"
#include "screens/basics/tfpaymoneytype.h"
#include "screens/basics/tfserviceplan.h"
#include "screens/basics/tftimegroup.h"
#include "screens/setup_rights.h"
#include "ui/forms/boxes.h"
#include "ui/theme/palette.h"

#include <QTabBar>
#include <QTabWidget>

namespace {

// A reason is one short text: the input box is dialog enough.
ListPage::Description ReasonList(Reasons &reasons, const QString &what)
{
    // The functions hold reasons by reference, so it has to outlive the list; the callers pass
    // members of the page. The name is copied into edit, which runs long after this function has
    // returned. Title, right and help are left for the caller to fill in.
    return {
        .what = what,
        .key = "code",
        .columns = {{"原因内容", "reason"}},
        .rows = [&] { return reasons.List(); },
        .edit = [&, what](const Row *row) -> std::optional<QString> {
            // InputTextBox works on a copy, so that the old text is still there for the log and
            // for Save.
            const QString before = row ? row->Text("reason") : QString();
            QString reason = before;
            const QString prompt = row ? "请对" + what + "进行修改：" : "请输入新增加的" + what + "信息：";
            // Cancelled, unchanged or blank input ends here with an empty result, before anything
            // is logged or stored.
            if (InputTextBox(prompt, (row ? "修改" : "新增") + what, reason) != InputResult::Changed ||
                reason.trimmed().isEmpty())
                return {};
            // A named object, so that it lives until Save has returned.
            const SettingLog log((row ? "修改" : "新增") + what, ChangesText({{what, before, reason}}));
            return reasons.Save(row ? SeenRow::From(*row, "code") : SeenRow(), reason.trimmed(), before);
        },
        .mayRemove = {Confirmed("确定要删除该" + what + "信息吗？")},
        .remove = [&](const SeenRow &row) { reasons.Remove(row); },
    };
}

// Shared by the hour plans, the all-day plans and the midnight period.
QStringList TimedBillingHelp()
{
    return HelpText(
        "计时计费",
        "计时计费主要用于计时消费项目的计价（例如棋牌室的包间计费)。这里设置好计时计费方案后，在“菜品设置”窗口，添加或者修改消费项目时，"
        "就可以选择相应的计时计费标准（方案）。",
        "计时计费方案可以设置多种。然后，对消费项目设置对应的计时计费方式。请在客人离开时再点这些项目，并按计费标准（方案）填写金额。");
}

} // namespace

// The three reason lists use the same class and differ only in their ReasonFor.
tfsys_other::tfsys_other(Database &db)
    : SetupPage("基本数据设置"), mealPeriods_(db), cookingRequests_(db), returnReasons_(db, ReasonFor::Return),
      giftReasons_(db, ReasonFor::Gift), freeReasons_(db, ReasonFor::Waiver), paymentMethods_(db), serviceFees_(db),
      hourPlans_(db), allDayPlans_(db), midnight_(new MidnightTab(db))
{
    PageControl1->tabBar()->setProperty("role", "many");
    AddList(EditMealPeriod());
    AddList(EditCookingRequest());
    AddList(EditReturnReason());
    AddList(EditGiftReason());
    AddList(EditFreeReason());
    AddList(EditPayMethod());
    AddList(EditServicePlan());
    // The calls that follow add the three timed billing tabs, so they have to stay behind this
    // one.
    AddInnerTabs("计时计费设置 ");
    AddList(EditHourPlan());
    AddList(EditAllDayPlan());
    AddTab("午夜房时段 ", midnight_, TimedBillingHelp());
}

void tfsys_other::FormShow()
{
    // The midnight tab is no ListPage and is loaded here by hand. This also drops times that were
    // typed but not saved when the page was last left.
    GoToFirstTab();
    midnight_->Load();
    SetupPage::FormShow();
}

// The dialog is a temporary that lives until Run returns, and its result goes straight back to the
// list. A null row means a new record; the other lists with dialogs work the same way. The use
// check is listed ahead of the question, so that nobody need confirm a removal that is not
// possible.
ListPage::Description tfsys_other::EditMealPeriod()
{
    return {
        .title = "就餐时段设置 ",
        .what = "就餐时段",
        .right = SetupRight::mealPeriods,
        .key = "jcsd_bh",
        .columns = {{"时段名称", "jcsd_mc"}, {"开始时间", "jcsd_kssj"}, {"备注", "jcsd_qc"}},
        .rows = [this] { return mealPeriods_.List(); },
        .edit = [this](const Row *row) { return TFtimegroup(mealPeriods_, row).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { mealPeriods_.MustBeUnused(row.Text("jcsd_bh")); }),
                      Confirmed("确定要删除该就餐时段信息吗？")},
        .remove = [this](const SeenRow &row) { mealPeriods_.Remove(row); },
        .help = HelpText(
            "就餐时段",
            "就餐时段是指对一天的营业时间进行的划分。\n"
            "    在优惠促销设置时，可以指定只在某个时段生效；在宾客预订时直接选择对应时段；软件决策分析模块提供有按就餐时段分析的功能。"
            "总之，就餐时段的合理划分，有利于企业的运营管理。",
            "若实际业务过程比较简单，则可以把全天设置成一个时段。"),
    };
}

// No use check is listed here: a request can be removed after the question alone.
ListPage::Description tfsys_other::EditCookingRequest()
{
    return {
        .title = "制作要求设置 ",
        .what = "制作要求",
        .right = SetupRight::cookingRequests,
        .key = "zzyq_bh",
        .columns = {{"要求内容", "zzyq_mc"}, {"适用范围", "syfw"}},
        .rows = [this] { return cookingRequests_.List(); },
        .edit = [this](const Row *row) { return tfmakerequest(cookingRequests_, row).Run(); },
        .mayRemove = {Confirmed("确定要删除该制作要求信息吗？")},
        .remove = [this](const SeenRow &row) { cookingRequests_.Remove(row); },
        .rowBeforeRight = true,
        .help = HelpText(
            "制作要求",
            "每个人都有不同的就餐口味，如少放辣椒、多放蒜等。这里用于记录最常用的菜品制作要求。在这里设置好之后，宾客点菜时，"
            "就可以直接进行选择记录。并且可以打印到后厨小票上，方便制作时参考。",
            "设置菜品制作要求时，有一个“要求分类”选项，该选项用于标记该制作要求属于哪一个菜品分类。在点菜时，"
            "可以根据这个分类从众多制作要求中找到相应的要求内容。"),
    };
}

// Completes the common description from ReasonList. Double click is switched off here and for the
// gift reasons, whereas the waiver reasons keep the default.
ListPage::Description tfsys_other::EditReturnReason()
{
    ListPage::Description list = ReasonList(returnReasons_, "退菜原因");
    list.title = "退菜原因设置 ";
    list.right = SetupRight::returnReasons;
    list.opensOnDoubleClick = false;
    list.help = HelpText(
        "退菜原因",
        "退菜原因用于记录常用的宾客退菜原因。在进行退菜时，方便直接选择录入。通过“退菜原因”记录情况，可以查找业务管理中的不足，"
        "便于有针对性的解决问题，提高服务质量。",
        "在进行宾客退菜操作时，除了能直接选择在这里设置的退菜原因外，也可以手工输入特殊的退菜原因。在软件的“前台设置”窗口的"
        "“其它营业设置”面板上，可以设置退菜时，是否必须输入退菜原因。");
    return list;
}

// Differs from the return reasons only in its store, its right and its texts.
ListPage::Description tfsys_other::EditGiftReason()
{
    ListPage::Description list = ReasonList(giftReasons_, "赠菜原因");
    list.title = "赠菜原因 ";
    list.right = SetupRight::giftReasons;
    list.opensOnDoubleClick = false;
    list.help = HelpText(
        "赠菜原因", "赠菜原因是指在赠送菜品时做的相应记录。在此处录入后，下单赠菜时，可以直接进行选择。",
        "下单赠菜时，除了可以直接选择在这里输入的赠菜原因，也可以手工录入未在这里进行记录的赠菜原因。");
    return list;
}

ListPage::Description tfsys_other::EditFreeReason()
{
    ListPage::Description list = ReasonList(freeReasons_, "免单原因");
    list.title = "免单原因设置 ";
    list.right = SetupRight::waiverReasons;
    list.help = HelpText(
        "免单原因", "免单原因是指在结账免单时做的相应记录。在此处录入后，结账免单时，可以直接进行选择。",
        "免单操作时，除了可以直接选择在这里输入的免单原因，也可以手工录入未在这里进行记录的免单原因。");
    return list;
}

// Built-in methods can be neither changed nor removed, and both rules read fkfs_xtnz, as does the
// text colour. The invalid QColor() means no colour of its own for the other rows. The two names
// for fkfs_srlx must stay in the order of the choices in tfpaymoneytype, where 0 is cash income.
ListPage::Description tfsys_other::EditPayMethod()
{
    return {
        .title = "付款方式设置 ",
        .what = "付款方式",
        .right = SetupRight::paymentMethods,
        .key = "fkfs_bh",
        .columns =
            {
                {"付款方式", "fkfs_mc"},
                {"收入类型", "fkfs_srlx", Choice{"现金收入", "非现金收入"}},
                {"适用范围", "fkfs_syfw"},
                {"显示顺序", "fkfs_xh", Number{}},
                {"备注", "fkfs_bz"},
                {"是否停用", "fkfs_jy", CheckBox{}},
            },
        .rows = [this] { return paymentMethods_.List(); },
        .mayAdd = [this] { paymentMethods_.MustHaveRoom(); },
        .mayChange = NotBuiltIn("fkfs_xtnz", "该收款方式是系统内置的收款方式，不允许修改！"),
        .edit = [this](const Row *row) { return tfpaymoneytype(paymentMethods_, row).Run(); },
        .mayRemove = {NotBuiltIn("fkfs_xtnz", "该收款方式是系统内置的收款方式，不允许删除！"),
                      Confirmed("确定要删除该付款方式信息吗？")},
        .remove = [this](const SeenRow &row) { paymentMethods_.Remove(row); },
        .textColour = [](const Row &row) { return row.Flag("fkfs_xtnz") ? Colour::Title : QColor(); },
        .hint = "蓝色文字显示的，是系统内置收款方式。\n黑色字体的是用户可以进行修改的收款方式。",
        .help = HelpText("付款方式",
                         "付款方式指在结账、还款、储值操作时，用到的支付方式。目前有现金、银行卡、储值卡、代金券方式。",
                         "收款后不放进钱箱的方式（如微信），收入类型选“非现金收入”，交班时就不算在应交的现金里。\n"
                         "    “适用范围”没有勾选的地方，不能用这种方式付款。\n"
                         "    最多6种。已停用的可以改成自己需要的名称再启用。"),
    };
}

// fwffa_jfje holds an amount of money or, for "按消费金额", a ratio such as 0.1, which is why the
// heading names both.
ListPage::Description tfsys_other::EditServicePlan()
{
    return {
        .title = "服务费收取方案 ",
        .what = "服务费收取方案",
        .right = SetupRight::serviceFees,
        .key = "fwffa_bh",
        .columns = {{"方案名称", "fwffa_mc"},
                    {"计费方式", "fwffa_jflx"},
                    {"计费金额、比例", "fwffa_jfje", Amount{}},
                    {"封顶金额", "fwffa_fdje", Amount{}},
                    {"备注", "fwffa_bz"},
                    {"是否停用", "fwffa_jy", CheckBox{}}},
        .rows = [this] { return serviceFees_.List(); },
        .edit = [this](const Row *row) { return tfserviceplan(serviceFees_, row).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { serviceFees_.MustBeUnused(row.Text("fwffa_bh")); }),
                      Confirmed("确定要删除该服务费方案吗？")},
        .remove = [this](const SeenRow &row) { serviceFees_.Remove(row); },
        .help = HelpText(
            "服务费收取方案",
            "服务费收取方案是指根据台位、宾客人数对宾客收取的额外费用。服务费的收取，应当以体现企业高端的服务质量为目的。",
            "服务费收取方案可以设置多种。在软件中设置“餐台类型”设置窗口，可以设置不同类型的餐台，使用哪种服务费收取标准（方案）"),
    };
}

// The names for jszd_bzyxs follow the positions that tfhourplan saves: 0 for full 60 minutes, 1
// for the billing unit. The two must change together.
ListPage::Description tfsys_other::EditHourPlan()
{
    return {
        .title = "钟点计费 ",
        .what = "钟点计费方案",
        .right = SetupRight::timedBilling,
        .key = "jszd_bh",
        .columns = {{"钟点计费方案名称", "jszd_mc"},
                    {"封顶费用", "jszd_fdje", Amount{}},
                    {"计价单位", "jszd_dwsj", Shortest{}},
                    {"单位单价", "jszd_je3", Amount{}},
                    {"不足60分钟时", "jszd_bzyxs", Choice{"按60分钟计算", "按一个计费单位计算"}}},
        .rows = [this] { return hourPlans_.List(); },
        .edit = [this](const Row *row) { return tfhourplan(hourPlans_, row).Run(); },
        .mayRemove = {Confirmed("确定要删除该钟点计费方案信息吗？")},
        .remove = [this](const SeenRow &row) { hourPlans_.Remove(row); },
        .help = TimedBillingHelp(),
    };
}

// Uses the same right as the hour plans and MidnightTab::Save, so one right covers all of timed
// billing.
ListPage::Description tfsys_other::EditAllDayPlan()
{
    return {
        .title = "全天计费 ",
        .what = "全天计费方案",
        .right = SetupRight::timedBilling,
        .key = "jsqt_bh",
        .columns = {{"计费方式名称", "jsqt_mc"},
                    {"离店宽限时间", "jsqt_kxsj", Shortest{}},
                    {"不足一天是否按一天计费", "jsqt_btayt", CheckBox{}},
                    {"详细描述", "bz"}},
        .rows = [this] { return allDayPlans_.List(); },
        .edit = [this](const Row *row) { return tfalldayplan(allDayPlans_, row).Run(); },
        .mayRemove = {Confirmed("确定要删除该全天计费方案信息吗？")},
        .remove = [this](const SeenRow &row) { allDayPlans_.Remove(row); },
        .help = TimedBillingHelp(),
    };
}
