#include "frontdesk/ordering/tfaddbillemp.h"

#include "core/tdm.h"
#include "rules/staff/employees.h"
#include "screens/staff/employee_edit.h"

tfaddbillemp::tfaddbillemp(const OrderLine &line) : AnswerDialog("设置下单员工", "下单员工"), employees_(Employees(DM().db).ServingGuests())
{
    AddField("菜品名称：", new ShownText(line.cpmc));
    auto *employee = AddField("下单员工：", new EmployeeEdit("选择下单员工", EmployeePicker::One, employees_, {}));
    auto *all = AddField({}, new TickEdit("更改单据上其它菜品下单员为当前员工", false));
    OnAnswer([=] { return OrderingEmployee{employee->text(), all->Value()}; });
}
