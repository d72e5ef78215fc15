/*
 * Builds the staff page out of three lists, for employees, their types and departments, and a
 * fourth for commission plans if the variant has them. Each Edit method returns a description
 * whose closures work on the page's stores, so rows are read when a list asks for them and not
 * while the page is built. Types and departments share GroupList. The employee dialog gets the
 * same two stores, so a group added there goes where the other tabs read.
 */
#include "screens/staff/tfsys_employee.h"

#include "screens/staff/tfemployee_lx_bm.h"
#include "screens/staff/tfemployeeagio.h"
#include "screens/staff/tfemployeeedit.h"

namespace {

// The closures keep groups and variant by reference, so both must last as long as the list; here
// they belong to the page. what is used up while the description is built, so a temporary will do.
ListPage::Description GroupList(EmployeeGroups &groups, const QString &what, const SetupVariant &variant)
{
    // The check for use stands before the question, so that nobody is asked to confirm a removal
    // that is then refused.
    return {
        .what = what,
        .key = "code",
        .columns = {{what + "名称", "name"}, {"备注", "remark"}},
        .rows = [&] { return groups.List(); },
        .edit = [&](const Row *row) { return tfemployee_lx_bm(groups, row, variant).Run(); },
        .mayRemove = {NotUsed([&](const Row &row) { groups.MustBeUnused(row.Text("code")); }),
                      Confirmed("确定要删除该" + what + "信息吗？")},
        .remove = [&](const SeenRow &row) { groups.Remove(row); },
    };
}

} // namespace

// The stores are set up before the lists, whose closures reach them through this.
tfsys_employee::tfsys_employee(Database &db, const SetupVariant &variant)
    : SetupPage("员工管理", variant), employees_(db), types_(db, GroupedBy::Type),
      departments_(db, GroupedBy::Department), plans_(db)
{
    AddList(EditEmployee());
    AddList(EditEmployeeType());
    AddList(EditDepartment());
    if (variant.commissionPlans) AddList(EditCommissionPlan(db));
}

// Each showing begins at the first tab, wherever the user was when he left the page.
void tfsys_employee::FormShow()
{
    GoToFirstTab();
    SetupPage::FormShow();
}

ListPage::Description tfsys_employee::EditEmployee()
{
    // Puts the band first, so that the table below reads by groups. A column without a format is
    // plain text; the three for where he serves are check boxes.
    const auto column = [](const QString &band, const QString &caption, const QByteArray &field,
                           Format format = PlainText{}) {
        return Column{.caption = caption, .field = field, .format = std::move(format), .band = band};
    };
    // Named once, because columns of one group must carry the same band text.
    const QString person = "基本信息", post = "职务安排";
    return {
        .title = "员工信息 ",
        .what = "员工",
        .key = "ygxx_bh",
        .columns = {column(person, "工号", "ygxx_bh"), column(person, "员工姓名", "ygxx_mc"),
                    column(person, "性别", "ygxx_xb"), column(person, "出生日期", "ygxx_csrq"),
                    column(person, "联系电话", "ygxx_lxdh"), column(person, "联系地址", "ygxx_lxdz"),
                    column(person, "身份证号", "ygxx_sfzh"), column(post, "员工类型", "yglx_mc"),
                    column(post, "所属部门", "ygbm_mc"), column(post, "职务", "ygxx_zw"),
                    column(post, "工作状态", "ygxx_gzzt"), column(post, "餐饮", "ygxx_sycy", CheckBox{}),
                    column(post, "客房", "ygxx_sykf", CheckBox{}), column(post, "洗浴", "ygxx_syxy", CheckBox{}),
                    column("其它", "备注", "ygxx_bz")},
        .rows = [this] { return employees_.List(); },
        .edit = [this](const Row *row) { return tfemployeeedit(employees_, types_, departments_, row, variant).Run(); },
        .mayRemove = {Confirmed("确定要删除该员工信息吗？")},
        .remove = [this](const SeenRow &row) { employees_.Remove(row); },
        .help = HelpText(
            "员工信息",
            "员工是企业内部管理的核心工作之一。对员工分工进行正确划分，是对员工业务考核的重要前提。也是为达到职责到人、"
            "提高员工工作积极性的重要保障。",
            "在添加员工信息前，需要先设置好企业的行政部门划分、及员工的类型划分。"),
    };
}

ListPage::Description tfsys_employee::EditEmployeeType()
{
    // The shared description comes first; just the title and the help differ between types and
    // departments.
    ListPage::Description list = GroupList(types_, "员工类型", variant);
    list.title = "员工类型 ";
    list.help = HelpText(
        "员工类型",
        "员工类型可以理解为根据工作内容、或在职状态，对员工进行的分类。如，正式员工、临时员工或者服务员、收银员等。",
        "在进行员工提成设置时，会要求根据员工类型来设置相应的提成标准。所以，此处应该进行合理设置。");
    return list;
}

ListPage::Description tfsys_employee::EditDepartment()
{
    ListPage::Description list = GroupList(departments_, "行政部门", variant);
    list.title = "行政部门 ";
    list.help = HelpText("行政部门", "行政部门是指企业的部门划分。如，采购部、后厨一部、后厨二部等。",
                         "此处设置的行政部门，在软件设置“营业站点”时，会要求选择。此处应合理设置。");
    return list;
}

ListPage::Description tfsys_employee::EditCommissionPlan(Database &db)
{
    // Makes one detail list below the plans. The inner closures copy caption and forBills, which
    // end with this call, and refer to db, which must outlive the page. The rules are looked up by
    // the id of the plan that is passed in, so nothing is kept from one plan to the next. The list
    // has no edit or remove: rules are changed in tfemployeeAgio.
    const auto rules = [&db](const QString &caption, bool forBills) {
        return ListPage::Detail{
            .caption = [=](const Row *) { return caption; },
            .rows = [=, &db](const Row &plan) { return CommissionRules(db, plan.Id()).List(forBills); },
            .list = CommissionRuleList(forBills),
        };
    };
    // The key is the plan's name, while its rules are found by the row's id, so renaming a plan
    // doesn't part it from them.
    return {
        .title = "员工提成设置 ",
        .what = "员工提成方案",
        .key = "tcfa_mc",
        .columns = {{"员工提成方案名称", "tcfa_mc"}, {"备注", "tcfa_bz"}, {"默认方案", "tcfa_mr", CheckBox{}}},
        .rows = [this] { return plans_.List(); },
        .edit = [&db](const Row *row) { return tfemployeeAgio(db, row).Run(); },
        .mayRemove = {Confirmed(
            [](const Row &row) { return "确定要删除该员工提成方案[" + row.Text("tcfa_mc") + "]吗？"; })},
        .remove = [this](const SeenRow &row) { plans_.Remove(row); },
        .help = HelpText(
            "员工提成设置",
            "员工提成设置，是指设置员工的激励标准（方案）。方案设置结果，直接影响员工的工作状态。\n"
            "员工提成的标准（方案）可以设置多套。在软件的“营业分析”模块的“员工提成统计”窗口，计算员工的提成时，"
            "直接选择这里设置好的提成方案，即可计算出相应的结果。",
            "员工提成方案的编辑窗口分左右两部分，左侧的提成方式，是指对开台时，选择的“营销经理”进行提成计算；"
            "右侧的提成方式，是指对下单时，选择的下单员工进行提成计算。"),
        .details = {rules("整单提成明细", true), rules("按菜品提成明细", false)},
    };
}
