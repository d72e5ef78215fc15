#include "screens/staff/tfemployeeedit.h"

#include "screens/staff/tfemployee_lx_bm.h"
#include "ui/forms/offer_new.h"
#include "ui/forms/option_lists.h"

tfemployeeedit::tfemployeeedit(Employees &employees, EmployeeGroups &types, EmployeeGroups &departments, const Row *row,
                               const SetupVariant &variant)
    : EditDialog(row ? "修改员工信息" : "新增员工信息", "员工资料", "保存(F5)")
{
    SetFieldKeys(variant.fieldKeys);
    const Employee old = row ? Employee::From(*row) : Employee();

    auto *number = AddField("工　　号：", new TextEdit(old.row.code));
    auto *name = AddField("姓　　名：", new TextEdit(old.ygxx_mc));
    auto *type = AddChoice("员工类型：", types, old.ygxx_yglxbh.code, variant);
    auto *department = AddChoice("所属部门：", departments, old.ygxx_ygbmbh.code, variant);
    auto *state = AddField("工作状态：", new ChoiceEdit(NamedOptions({"正常", "停用"}), old.ygxx_gzzt));
    auto *position = AddField("员工职务：", new TextEdit(old.ygxx_zw));
    auto *catering = AddField("适用范围：", new TickEdit("餐饮", old.ygxx_sycy));
    auto *rooms = AddFieldBeside(catering, new TickEdit("客房", old.ygxx_sykf));
    auto *leisure = AddFieldBeside(catering, new TickEdit("康乐", old.ygxx_syxy));
    NextColumn();
    auto *sex = AddField("性　　别：", new ChoiceEdit(NamedOptions({"男", "女"}), old.ygxx_xb));
    auto *birthday = AddField("出生日期：", new DateEdit(old.ygxx_csrq));
    auto *identity = AddField("身份证号：", new CodeEdit(old.ygxx_sfzh));
    auto *phone = AddField("联系电话：", new CodeEdit(old.ygxx_lxdh));
    auto *address = AddField("联系地址：", new TextEdit(old.ygxx_lxdz));
    auto *remark = AddField("备　　注：", new MemoEdit(old.ygxx_bz));
    number->setDisabled(row);

    Required(number, "员工的工号信息尚未填写！");
    Required(name, "员工姓名尚未填写！");
    Required(type, "请设置员工的类型信息！");
    Required(department, "请设置员工所属部门信息！");
    if (!row)
        Check(
            number, [=, &employees] { return !employees.IsNumberTaken(number->Value()); }, "该员工工号已经存在！");
    if (variant.uniqueNames)
        Check(
            name, [=, &employees] { return !employees.IsNameTaken(name->Value(), old.row.code); },
            "该员工姓名已经存在！");

    // An unknown birthday stays unknown unless the date that the field shows is changed.
    const QString proposed = row && old.ygxx_csrq.isEmpty() ? birthday->Value() : QString();
    SaveTo(employees, [=] {
        return Employee{
            .row = {number->Value(), old.row.id},
            .ygxx_mc = name->Value(),
            .ygxx_yglxbh = type->Chosen(),
            .ygxx_ygbmbh = department->Chosen(),
            .ygxx_gzzt = state->Value(),
            .ygxx_zw = position->Value(),
            .ygxx_xb = sex->Value(),
            .ygxx_csrq = birthday->Value() == proposed ? QString() : birthday->Value(),
            .ygxx_sfzh = identity->Value(),
            .ygxx_lxdh = phone->Value(),
            .ygxx_lxdz = address->Value(),
            .ygxx_bz = remark->Value(),
            .ygxx_sycy = catering->Value(),
            .ygxx_sykf = rooms->Value(),
            .ygxx_syxy = leisure->Value(),
        };
    });
}

ChoiceEdit *tfemployeeedit::AddChoice(const QString &caption, EmployeeGroups &groups, const QString &code,
                                      const SetupVariant &variant)
{
    const auto options = [&groups] { return OptionsOf(groups.List(), "code", "name"); };
    auto *choice = AddField(caption, new ChoiceEdit(options(), code));
    AddButtonBeside(choice, "+", [=, &groups] {
        OfferNew(*choice, tfemployee_lx_bm(groups, nullptr, variant).Run(), options);
    })->setObjectName(groups.Kind() == GroupedBy::Type ? "newType" : "newDepartment");
    return choice;
}
