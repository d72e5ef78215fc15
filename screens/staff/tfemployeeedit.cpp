/*
 * Shows one employee in two columns of fields and builds a complete Employee from them at the
 * save. AddChoice makes the fields for type and department, whose button can add a group without
 * leaving the dialog. An existing employee keeps his number, and his id comes from the row that
 * was opened.
 */
#include "screens/staff/tfemployeeedit.h"

#include "screens/staff/tfemployee_lx_bm.h"
#include "ui/forms/offer_new.h"
#include "ui/forms/option_lists.h"

// The handlers hold employees, types and departments by reference, so these must outlive the
// dialog.
tfemployeeedit::tfemployeeedit(Employees &employees, EmployeeGroups &types, EmployeeGroups &departments, const Row *row,
                               const SetupVariant &variant)
    : EditDialog(row ? "修改员工信息" : "新增员工信息", "员工资料", "保存(F5)")
{
    SetFieldKeys(variant.fieldKeys);
    const Employee old = row ? Employee::From(*row) : Employee();

    auto *number = AddField("工　　号：", new CodeEdit(old.row.code));
    auto *name = AddField("姓　　名：", new TextEdit(old.name));
    auto *type = AddChoice("员工类型：", types, old.type.code, variant);
    auto *department = AddChoice("所属部门：", departments, old.department.code, variant);
    auto *state = AddField("工作状态：", new ChoiceEdit(NamedOptions({"正常", "停用"}), old.state));
    auto *position = AddField("员工职务：", new TextEdit(old.position));
    auto *catering = AddField("适用范围：", new TickEdit("餐饮", old.servesCatering));
    auto *rooms = AddFieldBeside(catering, new TickEdit("客房", old.servesRooms));
    auto *leisure = AddFieldBeside(catering, new TickEdit("康乐", old.servesLeisure));
    NextColumn();
    auto *sex = AddField("性　　别：", new ChoiceEdit(NamedOptions({"男", "女"}), old.sex));
    auto *birthday = AddField("出生日期：", new DateEdit(old.birthday));
    auto *identity = AddField("身份证号：", new CodeEdit(old.identityCard));
    auto *phone = AddField("联系电话：", new CodeEdit(old.phone));
    auto *address = AddField("联系地址：", new TextEdit(old.address));
    auto *remark = AddField("备　　注：", new MemoEdit(old.remark));
    // The pointer counts as a bool here: the number can be typed for a new employee and is fixed
    // for an existing one.
    number->setDisabled(row);

    Required(number, "员工的工号信息尚未填写！");
    Required(name, "员工姓名尚未填写！");
    Required(type, "请设置员工的类型信息！");
    Required(department, "请设置员工所属部门信息！");
    // An existing number can't be changed, and it would find itself as taken.
    if (!row)
        Check(
            number, [=, &employees] { return !employees.IsNumberTaken(number->Value()); }, "该员工工号已经存在！");
    // Names may repeat unless the variant forbids it. His own code goes along, so that he doesn't
    // clash with himself.
    if (variant.uniqueNames)
        Check(
            name, [=, &employees] { return !employees.IsNameTaken(name->Value(), old.row.code); },
            "该员工姓名已经存在！");

    // An unknown birthday stays unknown unless the date that the field shows is changed.
    const QString proposed = row && old.birthday.isEmpty() ? birthday->Value() : QString();
    // With an empty stored birthday, proposed is the date the field showed at the start; if it is
    // still there, an empty text is saved. For a new employee, or a known birthday, proposed is
    // empty, so the shown date is saved.
    SaveTo(employees, [=] {
        return Employee{
            .row = {number->Value(), old.row.id},
            .name = name->Value(),
            .type = type->Chosen(),
            .department = department->Chosen(),
            .state = state->Value(),
            .position = position->Value(),
            .sex = sex->Value(),
            .birthday = birthday->Value() == proposed ? QString() : birthday->Value(),
            .identityCard = identity->Value(),
            .phone = phone->Value(),
            .address = address->Value(),
            .remark = remark->Value(),
            .servesCatering = catering->Value(),
            .servesRooms = rooms->Value(),
            .servesLeisure = leisure->Value(),
        };
    });
}

ChoiceEdit *tfemployeeedit::AddChoice(const QString &caption, EmployeeGroups &groups, const QString &code,
                                      const SetupVariant &variant)
{
    // A function rather than a finished list, so that OfferNew can read the groups again once one
    // has been added.
    const auto options = [&groups] { return OptionsOf(groups.List(), "code", "name"); };
    auto *choice = AddField(caption, new ChoiceEdit(options(), code));
    // The button is pressed long after this call, so the capture copies variant, which came as a
    // reference and may be a default argument's temporary. groups stays a reference, since the new
    // one must go into the same store.
    AddButtonBeside(choice, "+", [=, &groups] {
        OfferNew(*choice, tfemployee_lx_bm(groups, nullptr, variant).Run(), options);
    })->setObjectName(groups.Kind() == GroupedBy::Type ? "newType" : "newDepartment");
    return choice;
}
