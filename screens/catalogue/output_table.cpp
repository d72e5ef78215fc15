#include "screens/catalogue/output_table.h"

#include <QHeaderView>
#include <QKeyEvent>

OutputTable::OutputTable(const Rows &categories, std::vector<Option> departments, std::vector<Option> warehouses)
    : QTableWidget(int(categories.size()), 3)
{
    setHorizontalHeaderLabels({"菜品类型（小类）", "出品部门", "出品仓库"});
    setSelectionMode(NoSelection);
    setEditTriggers(NoEditTriggers);
    setFocusPolicy(Qt::NoFocus);
    setShowGrid(false);
    verticalHeader()->hide();
    verticalHeader()->setDefaultSectionSize(38);
    horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    horizontalHeader()->setSectionResizeMode(QHeaderView::Stretch);

    departments.insert(departments.begin(), Option());
    warehouses.insert(warehouses.begin(), Option());
    for (int row = 0; row < rowCount(); ++row) {
        auto *category = new QTableWidgetItem(categories[row].Text("cpxl_mc"));
        category->setData(Qt::UserRole, categories[row].Text("cpxl_bh"));
        setItem(row, Category, category);
        Place(row, Department, departments, categories[row].Text("cpbm_bh"));
        Place(row, Warehouse, warehouses, categories[row].Text("ckxx_bh"));
    }
}

void OutputTable::Place(int row, int column, const std::vector<Option> &options, const QString &code)
{
    auto *choice = new ChoiceEdit(options, code);
    choice->setProperty("cell", QPoint(column, row));
    choice->installEventFilter(this);
    setCellWidget(row, column, choice);
    if (!focusProxy()) setFocusProxy(choice);
}

QString OutputTable::Chosen(int row, int column) const { return static_cast<ChoiceEdit *>(cellWidget(row, column))->Value(); }

std::vector<PlannedOutput> OutputTable::Value() const
{
    std::vector<PlannedOutput> outputs;
    for (int row = 0; row < rowCount(); ++row)
        outputs.push_back({item(row, Category)->data(Qt::UserRole).toString(), Chosen(row, Department), Chosen(row, Warehouse)});
    return outputs;
}

QString OutputTable::WhatIsMissing() const
{
    for (int row = 0; row < rowCount(); ++row) {
        const bool hasDepartment = !Chosen(row, Department).isEmpty(), hasWarehouse = !Chosen(row, Warehouse).isEmpty();
        if (hasDepartment != hasWarehouse)
            return "该类菜品[" + item(row, Category)->text() + "]的出品" + (hasDepartment ? "仓库" : "部门") + "尚未选择！";
    }
    return {};
}

// The keys and the wheel move through the table; they don't change what is chosen.
bool OutputTable::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() == QEvent::Wheel) return QApplication::sendEvent(viewport(), event);
    if (event->type() != QEvent::KeyPress) return QTableWidget::eventFilter(watched, event);
    const QPoint cell = watched->property("cell").toPoint();
    const int key = static_cast<QKeyEvent *>(event)->key();
    QWidget *next = nullptr;
    if (key == Qt::Key_Up) next = cellWidget(cell.y() - 1, cell.x());
    else if (key == Qt::Key_Down) next = cellWidget(cell.y() + 1, cell.x());
    else if (key == Qt::Key_Return || key == Qt::Key_Enter)
        next = cell.x() == Department ? cellWidget(cell.y(), Warehouse) : cellWidget(cell.y() + 1, Department);
    else return false;
    if (!next) return true;
    next->setFocus();
    scrollTo(model()->index(next->property("cell").toPoint().y(), 0));
    return true;
}
