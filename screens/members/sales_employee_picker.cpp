#include "screens/members/sales_employee_picker.h"

#include "core/tdm.h"
#include "rules/staff/employees.h"
#include "ui/lists/grid.h"

#include <QKeyEvent>
#include <QTableView>

SalesEmployeePicker::SalesEmployeePicker()
    : TillDialog("选择营销人员", "员工信息", "选中"), employees_(new Grid({{"员工编号", "ygxx_bh", PlainText{}, Footer::Count},
                                                                           {"员工名称", "ygxx_mc"},
                                                                           {"员工类型", "yglx_mc"},
                                                                           {"所在部门", "ygbm_mc"},
                                                                           {"职务", "ygxx_zw"}},
                                                                          "ygxx_bh"))
{
    filter_ = AddField("输入查询条件：", new TextEdit);
    AddWide(employees_);
    employees_->setMinimumSize(560, 300);
    employees_->SetRows(Employees(DM().db).List());
    connect(filter_, &QLineEdit::textChanged, this, [this] {
        employees_->SetFilter([typed = filter_->Value()](const Row &row) {
            return std::ranges::any_of(std::array{"ygxx_bh", "ygxx_mc", "ygxx_mcjm"},
                                       [&](const char *column) { return row.Text(column).contains(typed, Qt::CaseInsensitive); });
        });
    });

    const auto pick = [this] { accept(); };
    employees_->OnKey(Qt::Key_Return, pick);
    employees_->OnDoubleClick(pick);
    OnEnterIn(filter_, [=, this] {
        if (employees_->GetRows().size() == 1) pick();
        else if (employees_->Current()) employees_->setFocus();
    });
    Check(filter_, [this] { return employees_->Current().has_value(); });
    OnSave([] { return QString(); });
}

std::optional<QString> SalesEmployeePicker::Pick()
{
    const auto row = Run() ? employees_->Current() : std::nullopt;
    return row ? std::optional(row->Trimmed("ygxx_mc")) : std::nullopt;
}

bool SalesEmployeePicker::eventFilter(QObject *watched, QEvent *event)
{
    const int key = watched == filter_ && event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0;
    if (key != Qt::Key_Up && key != Qt::Key_Down) return TillDialog::eventFilter(watched, event);
    employees_->View().selectRow(employees_->View().currentIndex().row() + (key == Qt::Key_Up ? -1 : 1));
    return true;
}
