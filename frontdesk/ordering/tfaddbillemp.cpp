/*
 * Asks who took the order of a dish and returns name, id and whether the other dishes get the same
 * employee.
 */
#include "frontdesk/ordering/tfaddbillemp.h"

#include "core/tdm.h"
#include "rules/staff/employees.h"
#include "screens/staff/employee_edit.h"

namespace {

// Empty when the id isn't among these employees.
QString NumberOf(const Rows &employees, qint64 id)
{
    for (const Row &employee : employees)
        if (employee.Id() == id) return employee.Trimmed("ygxx_bh");
    return {};
}

// 0 when nobody has this number.
qint64 IdOf(const Rows &employees, const QString &number)
{
    for (const Row &employee : employees)
        if (employee.Trimmed("ygxx_bh") == number) return employee.Id();
    return 0;
}

} // namespace

tfaddbillemp::tfaddbillemp(const OrderLine &line)
    : AnswerDialog("设置下单员工", "下单员工"), employees_(Employees(DM().db).ServingGuests())
{
    AddField("菜品名称：", new ShownText(line.name));
    auto *employee = AddField("下单员工：", new EmployeeEdit("选择下单员工", EmployeePicker::One, employees_,
                                                             NumberOf(employees_, line.takenById)));
    const OrderingEmployee present{.name = line.takenBy, .id = line.takenById}; // he may have left
    employee->setText(present.name);
    auto *all = AddField({}, new TickEdit("更改单据上其它菜品下单员为当前员工", false));
    OnAnswer([=, this] {
        // An unchanged name without a number means nobody was picked, so the old id stays. If the
        // line names employee 7 and he isn't in the list, the answer is still 7, where IdOf would
        // look for an empty number.
        const qint64 id = employee->text() == present.name && employee->Value().isEmpty()
                              ? present.id
                              : IdOf(employees_, employee->Value());
        return OrderingEmployee{employee->text(), all->Value(), id};
    });
}
