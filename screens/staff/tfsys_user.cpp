/*
 * Builds a page with the rights groups above and the operators of the current group below. The
 * lower list notes in shownGroup_ which group it was last asked for, and the operator's dialog
 * takes the group from there. Built-in groups can be neither changed nor removed; the built-in
 * operator can't be removed, and editing him changes just his password.
 */
#include "screens/staff/tfsys_user.h"

#include "screens/staff/tfuser_psw.h"
#include "screens/staff/tfuseredit.h"
#include "screens/staff/tfuserright.h"

tfsys_user::tfsys_user(Database &db) : SetupPage("操作员及权限设置"), groups_(db), operators_(db)
{
    AddList(EditRightsGroup());
}

ListPage::Description tfsys_user::EditRightsGroup()
{
    // A removal has three hurdles: the group isn't built in, it isn't in use, and the user
    // confirms. The question stands last, after what could refuse it. Changing has a hurdle of its
    // own with its own text.
    return {
        .title = "权限组、操作员设置 ",
        .what = "权限组",
        .key = "czyqx_bh",
        .columns = {{"操作员权限组名称", "czyqx_mc"}, {"备注", "czyqx_bz"}},
        .rows = [this] { return groups_.List(); },
        .mayChange = NotBuiltIn("czyqx_xtnz", "该权限组是系统内置权限组，不允许修改！"),
        .edit = [this](const Row *row) { return tfuserright(groups_, row).Run(); },
        .mayRemove = {NotBuiltIn("czyqx_xtnz", "该权限组是系统内置权限组，不允许删除！"),
                      NotUsed([this](const Row &row) { groups_.MustBeUnused(row.Text("czyqx_bh")); }),
                      Confirmed("确定要删除该权限组信息吗？")},
        .remove = [this](const SeenRow &row) { groups_.Remove(row); },
        .isToldByRule = true,
        .help = HelpText("权限组、操作员",
                         "操作员是可以登录软件的人员。每个操作员都属于一个权限组，权限组决定了他可以使用哪些功能。\n"
                         "    窗口上方是权限组，下方是当前权限组中的操作员。",
                         "在添加操作员前，需要先设置好他所属的权限组。"),
        .details = {EditOperator()},
    };
}

// Describes the lower list. Its closures get the group's row from the page; the caption also copes
// with null, when no group is current, and then leaves the name out.
ListPage::Detail tfsys_user::EditOperator()
{
    return {
        .caption =
            [](const Row *group) {
                return group ? "权限组[" + group->Trimmed("czyqx_mc") + "]的操作员：" : "操作员：";
            },
        .rows =
            [this](const Row &group) {
                // Kept before the rows are read, because edit is given just the operator's row,
                // and for a new one not even that. Until a group has been asked for it is empty.
                shownGroup_ = group.Text("czyqx_bh");
                return operators_.List(shownGroup_);
            },
        .list =
            {
                .what = "操作员",
                .key = "czy_bh",
                .columns = {{"操作员编号", "czy_bh"},
                            {"操作员名称", "czy_mc"},
                            {"状态", "czy_zt", CheckBox{}},
                            {"所属权限组", "czyqx_mc"},
                            {"可免单金额", "czy_kqdje", Amount{}},
                            {.caption = "可打折比例",
                             .field = "czy_kdzbl",
                             .format = Computed{[](const Row &row) {
                                 // The operator's group decides before his own rate: in superGroup
                                 // the stored czy_kdzbl isn't looked at, and the text is the one
                                 // for an empty limit. Elsewhere his rate is shown.
                                 return row.Text("czy_qxzbh") == superGroup
                                            ? Operator::LimitText({})
                                            : Operator::LimitText(row.Rate("czy_kdzbl"));
                             }},
                             .holdsNumbers = true},
                            {"备注", "czy_bz"}},
                .edit = [this](const Row *row) -> std::optional<QString> {
                    // A null row is a new operator and must be tested first, since IsBuiltIn needs
                    // a row to read. New and ordinary operators get the full dialog.
                    if (!row || !Operator::From(*row).IsBuiltIn())
                        return tfuseredit(operators_, groups_, row, shownGroup_).Run();
                    ChangeOperatorPassword(row->Text("czy_bh"), row->Text("czy_mc"));
                    return {};
                },
                .mayRemove = {NotUsed([](const Row &row) {
                                  // The check returns nothing, so throwing is its way to refuse;
                                  // the error carries the text for the user.
                                  if (Operator::From(row).IsBuiltIn())
                                      throw Error("操作员“admin”是系统内置操作员，不允许被删除！");
                              }),
                              Confirmed("确定要删除该操作员信息吗？")},
                .remove = [this](const SeenRow &row) { operators_.Remove(row); },
                .isToldByRule = true,
            },
    };
}
