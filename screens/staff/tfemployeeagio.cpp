/*
 * Edits a commission plan together with its two lists of rules, for whole bills and for dishes.
 * CommissionRuleList gives the bare columns, and AddRules adds reading, editing and removing, all
 * through the shared rules_. The plan's own fields wait for the save, which hands rules_ to the
 * plans as well.
 */
#include "screens/staff/tfemployeeagio.h"

#include "screens/staff/commission_rule_dialog.h"

#include <QGroupBox>

ListPage::Description CommissionRuleList(bool forBills)
{
    const Column way{"计算提成方式", "ygtc_tcfs", Choice{"按消费金额", "按消费次数"}};
    const std::vector<Column> ofBills = {{"员工类型", "yglx_mc"}, way, {"提成金额或比例", "ygtc_tcjebl", Shortest{}}};
    const std::vector<Column> ofDishes = {
        {"提成菜品", "cpxx_mc"}, {"提成员工类型", "yglx_mc"}, way, {"提成比例或金额", "ygtc_tcjebl", Shortest{}}};
    return {.what = forBills ? "整单提成" : "菜品提成", .key = "id", .columns = forBills ? ofBills : ofDishes};
}

// A new plan has no id yet, so its rules_ start with 0.
tfemployeeAgio::tfemployeeAgio(Database &db, const Row *row)
    : EditDialog(row ? "修改员工提成方案" : "新增员工提成方案", "员工提成方案", "保存(F5)"), db_(db), plans_(db),
      rules_(db, row ? row->Id() : 0)
{
    const CommissionPlan old = row ? CommissionPlan::From(*row) : CommissionPlan();
    auto *name = AddField("方案名称：", new TextEdit(old.name));
    auto *isDefault = AddFieldBeside(name, new TickEdit("作为默认方案", old.isDefault));
    auto *note = AddField("备注：", new TextEdit(old.note, 2000));

    auto *both = new QWidget;
    both->setMinimumSize(940, 340);
    auto *lists = new QHBoxLayout(both);
    lists->setContentsMargins(0, 0, 0, 0);
    ListPage *bills = AddRules(lists, true), *dishes = AddRules(lists, false);
    AddBelow(both);
    Bar().insertWidget(0, new ShownText("注：计算提成的方式是指按消费金额还是按次。", "caption"));

    // One rule in either list is enough. The grids are looked at when the check runs, not when it
    // is set up.
    const auto hasRules = [=] { return !bills->GetGrid().GetRows().empty() || !dishes->GetGrid().GetRows().empty(); };
    Required(name, "提成方案的名称尚未设置！");
    Check(
        name, [=, this] { return !plans_.IsNameTaken(name->Value(), old.id); },
        "当前提成方案的名称已经存在。请检查确认！");
    Check(&bills->GetGrid(), hasRules, "请设置当前方案中的员工提成方式后，再保存本方案！");
    const auto read = [=] { return CommissionPlan{old.id, name->Value(), note->Value(), isDefault->Value()}; };
    // before is read from the fields now, while they still show the opened plan; read() runs again
    // at the save. Both sides come from the same fields, so a difference between them is an edit.
    OnSave([=, this, before = read()] { return plans_.Save(read(), before, rules_); });
}

ListPage *tfemployeeAgio::AddRules(QBoxLayout *lists, bool forBills)
{
    ListPage::Description list = CommissionRuleList(forBills);
    list.rows = [=, this] { return rules_.List(forBills); };
    // Without a row a new rule is made for the list that asked, so forBills also decides which
    // dialog opens.
    list.edit = [=, this](const Row *row) {
        const CommissionRule rule = row ? CommissionRule::From(*row) : CommissionRule::New(forBills);
        return forBills ? tfemployeeagio_zd(db_, rules_, rule).Run() : tfemployeeagio_cp(db_, rules_, rule).Run();
    };
    list.mayRemove = {Confirmed("确定要删除该提成设置信息吗？")};
    list.remove = [this](const SeenRow &row) { rules_.Remove(row); };
    list.isToldByRule = true;

    auto *page = new ListPage(list);
    page->setObjectName(forBills ? "billRules" : "dishRules");
    LeaveOutOfLog(*page); // its rules are stored, and told, one by one
    page->Load();
    auto *group = new QGroupBox(forBills ? "整单提成(一般对值台和营销人员)" : "按菜品提成(一般对促销人员)");
    (new QVBoxLayout(group))->addWidget(page);
    // The width is shared by the number of columns: 3 for bills and 4 for dishes, so of 940 pixels
    // roughly 400 go to the left list and 540 to the right.
    lists->addWidget(group, int(list.columns.size()));
    return page;
}
