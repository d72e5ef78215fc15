#include "screens/table_service/party_grid.h"

#include "screens/staff/employee_edit.h"
#include "ui/forms/commands.h"
#include "ui/lists/empty_text.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QSignalBlocker>

namespace {

enum { Name, Guests, Waiters, Manager };

bool NamesEmployees(int column) { return column == Waiters || column == Manager; }

} // namespace

PartyGrid::PartyGrid(std::vector<PartyTable> &tables, const Rows &employees) : QTableWidget(0, 4), tables_(tables), employees_(employees)
{
    setHorizontalHeaderLabels({"餐台", "宾客人数", "服务员工", "营销经理"});
    setAlternatingRowColors(true);
    setShowGrid(false);
    setSelectionMode(SingleSelection);
    setEditTriggers(AnyKeyPressed | DoubleClicked | SelectedClicked);
    verticalHeader()->hide();
    verticalHeader()->setDefaultSectionSize(34);
    horizontalHeader()->setHighlightSections(false);
    horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    horizontalHeaderItem(Guests)->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
    for (const int column : {Waiters, Manager}) horizontalHeader()->setSectionResizeMode(column, QHeaderView::Stretch);

    connect(this, &QTableWidget::cellClicked, this, [this](int, int column) {
        if (NamesEmployees(column)) RunCommand([this] { PickEmployees({}); });
    });
    connect(this, &QTableWidget::cellChanged, this, [this](int row, int) { // only guests are typed
        const QSignalBlocker quiet(this);
        int &guests = tables_[size_t(row)].guests;
        bool isNumber = false;
        if (const int typed = item(row, Guests)->text().toInt(&isNumber); isNumber && typed >= 0) guests = typed;
        item(row, Guests)->setText(QString::number(guests));
    });
}

void PartyGrid::Put(int row, int column, const QString &text)
{
    auto *cell = new QTableWidgetItem(text);
    if (column != Guests) cell->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable);
    else cell->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
    setItem(row, column, cell);
}

void PartyGrid::ShowTables()
{
    const QSignalBlocker quiet(this);
    setRowCount(int(tables_.size()));
    for (int row = 0; row < rowCount(); ++row) {
        const PartyTable &table = tables_[size_t(row)];
        Put(row, Name, table.name);
        Put(row, Guests, QString::number(table.guests));
        Put(row, Waiters, EmployeeNames(employees_, table.waiters));
        Put(row, Manager, EmployeeNames(employees_, table.manager));
    }
}

void PartyGrid::GoToWaiters()
{
    for (int row = 0; row < rowCount(); ++row) {
        if (!tables_[size_t(row)].waiters.isEmpty()) continue;
        setCurrentCell(row, Waiters);
        return setFocus();
    }
}

void PartyGrid::PickEmployees(const QString &typed)
{
    PartyTable &table = tables_[size_t(currentRow())];
    const bool waiters = currentColumn() == Waiters;
    QString &codes = waiters ? table.waiters : table.manager;
    const auto picked =
        EmployeePicker(waiters ? "选择服务员工" : "选择营销经理", waiters ? EmployeePicker::Several : EmployeePicker::One, employees_, {})
            .Run(typed);
    if (!picked) return;
    codes = picked->codes.join(',');
    ShowTables();
}

void PartyGrid::keyPressEvent(QKeyEvent *event)
{
    const bool enter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    const QString typed = event->text();
    const bool types = !typed.isEmpty() && typed.at(0).isPrint();
    if (currentRow() < 0 || !(enter || (types && NamesEmployees(currentColumn())))) return QTableWidget::keyPressEvent(event);
    if (NamesEmployees(currentColumn())) RunCommand([&] { PickEmployees(enter ? QString() : typed.trimmed()); });
    else setCurrentCell(currentRow(), currentColumn() + 1);
}

void PartyGrid::paintEvent(QPaintEvent *event)
{
    QTableWidget::paintEvent(event);
    if (rowCount() == 0) PaintEmptyText(*viewport(), "在左侧选中的餐台列在这里：点击餐台，或按空格键");
}
