#include "frontdesk/ordering/tfaddbillemp.h"

#include "core/tdm.h"
#include "rules/staff/employees.h"
#include "screens/staff/employee_edit.h"

namespace {

QString CodesOf(const Rows &employees, const QString &name)
{
    QStringList codes;
    for (const Row &employee : employees)
        if (employee.Trimmed("ygxx_mc") == name) codes << employee.Trimmed("ygxx_bh");
    return codes.value(0);
}

} // namespace

tfaddbillemp::tfaddbillemp(const OrderLine &line)
    : AnswerDialog("设置下单员工", "下单员工"), employees_(Employees(DM().db).ServingGuests())
{
    AddField("菜品名称：", new ShownText(line.cpmc));
    auto *employee = AddField(
        "下单员工：", new EmployeeEdit("选择下单员工", EmployeePicker::One, employees_, CodesOf(employees_, line.jdr)));
    employee->setText(line.jdr); // also that of somebody who has left
    auto *all = AddField({}, new TickEdit("更改单据上其它菜品下单员为当前员工", false));
    OnAnswer([=] { return OrderingEmployee{employee->text(), all->Value()}; });
}
