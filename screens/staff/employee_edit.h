#pragma once

#include "screens/staff/employee_picker.h"

#include <QLineEdit>

// Shows who was picked. A click opens the list, and so does the first letter that is typed.
class EmployeeEdit : public QLineEdit {
public:
    EmployeeEdit(const QString &title, EmployeePicker::Many many, const Rows &employees, const QString &codes);

    QString Value() const { return codes_; } // staff numbers joined by ","
    void Pick(const QString &typed = {});

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;

private:
    QString title_;
    EmployeePicker::Many many_;
    const Rows &employees_;
    QString codes_;
};

// The names behind staff numbers joined by ",", joined the same way.
QString EmployeeNames(const Rows &employees, const QString &codes);
