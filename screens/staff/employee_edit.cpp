/*
 * A line edit that shows employee names but holds their numbers. Its text is never typed directly:
 * a key, a committed input method text or a click opens the EmployeePicker, and only its answer
 * changes codes and names, both together.
 */
#include "screens/staff/employee_edit.h"

#include "ui/forms/commands.h"

#include <QInputMethodEvent>
#include <QKeyEvent>

QString EmployeeNames(const Rows &employees, const QString &codes)
{
    const QStringList wanted = codes.split(',', Qt::SkipEmptyParts);
    QStringList names;
    // The names follow the order of the staff list, not of the codes: with staff 01, 02 and codes
    // "02,01", the name of 01 comes first. Unknown numbers are left out.
    for (const Row &employee : employees)
        if (wanted.contains(employee.Trimmed("ygxx_bh"), Qt::CaseInsensitive)) names << employee.Trimmed("ygxx_mc");
    return names.join(',');
}

// The rows are kept by reference and must outlive the field.
EmployeeEdit::EmployeeEdit(const QString &title, EmployeePicker::Many many, const Rows &employees, const QString &codes)
    : QLineEdit(EmployeeNames(employees, codes)), title_(title), many_(many), employees_(employees), codes_(codes)
{
    // Pasting from the menu or dropping would change the names without the codes.
    setContextMenuPolicy(Qt::NoContextMenu);
    setAcceptDrops(false);
    setPlaceholderText("输入工号或姓名查找");
}

void EmployeeEdit::Pick(const QString &typed)
{
    const auto picked = EmployeePicker(title_, many_, employees_, codes_.split(',', Qt::SkipEmptyParts)).Run(typed);
    if (!picked) return;
    codes_ = picked->codes.join(',');
    setText(picked->names.join(','));
}

void EmployeeEdit::keyPressEvent(QKeyEvent *event)
{
    const QString typed = event->text();
    // Keys without a printable character, such as Tab or Enter, are left to the parent.
    if (typed.isEmpty() || !typed.at(0).isPrint()) return event->ignore();
    RunCommand([&] { Pick(typed.trimmed()); });
}

void EmployeeEdit::inputMethodEvent(QInputMethodEvent *event)
{
    if (!event->commitString().isEmpty()) RunCommand([&] { Pick(event->commitString()); });
}

void EmployeeEdit::mousePressEvent(QMouseEvent *)
{
    RunCommand([this] { Pick({}); });
}
