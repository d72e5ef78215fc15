#include "screens/staff/employee_picker.h"

#include "ui/forms/commands.h"

#include <QGridLayout>
#include <QHeaderView>
#include <QKeyEvent>
#include <QLineEdit>
#include <QTableWidget>
#include <QTimer>

#include <algorithm>

namespace {

enum { Tick, Code, Name };

bool IsEnter(int key) { return key == Qt::Key_Return || key == Qt::Key_Enter; }

QTableWidgetItem *ReadOnly(const QString &text)
{
    auto *item = new QTableWidgetItem(text);
    item->setFlags(Qt::ItemIsSelectable | Qt::ItemIsEnabled);
    return item;
}

} // namespace

EmployeePicker::EmployeePicker(const QString &title, Many many, const Rows &employees, const QStringList &chosen)
    : TFbaseform(title), many_(many), search_(new QLineEdit), list_(new QTableWidget(0, 3)), count_(new QLabel)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(12);
    auto *top = new QGridLayout;
    AddRow(top, "查找：", search_);
    page->addLayout(top);

    list_->setHorizontalHeaderLabels({"选择", "员工工号", "员工名称"});
    list_->setSelectionBehavior(QAbstractItemView::SelectRows);
    list_->setSelectionMode(QAbstractItemView::SingleSelection);
    list_->setAlternatingRowColors(true);
    list_->setShowGrid(false);
    list_->setTabKeyNavigation(false);
    list_->verticalHeader()->hide();
    list_->verticalHeader()->setDefaultSectionSize(32);
    list_->horizontalHeader()->setHighlightSections(false);
    list_->horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    list_->horizontalHeader()->setStretchLastSection(true);
    list_->setColumnWidth(Tick, 56);
    list_->setColumnHidden(Tick, many == One);
    list_->setMinimumSize(340, 320);
    page->addWidget(list_, 1);
    count_->setProperty("role", "footer");
    page->addWidget(count_);

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addStretch();
    AddMainButton(buttons, "确定(F5)", [this] { accept(); });
    AddCancelButton(buttons);
    page->addLayout(buttons);

    Fill(employees, chosen);
    for (QWidget *field : {static_cast<QWidget *>(search_), static_cast<QWidget *>(list_)}) field->installEventFilter(this);
    connect(search_, &QLineEdit::textChanged, this, [this] { Filter(); });
    connect(list_, &QTableWidget::itemChanged, this, [this] { ticked_ = true; });
    connect(list_, &QTableWidget::cellDoubleClicked, this, [this](int, int column) {
        if (column != Tick) RunCommand([this] { Confirm(); });
    });
}

void EmployeePicker::Fill(const Rows &employees, const QStringList &chosen)
{
    list_->setRowCount(int(employees.size()));
    int row = 0;
    for (const Row &employee : employees) {
        const QString code = employee.Trimmed("ygxx_bh");
        auto *tick = ReadOnly({});
        tick->setFlags(tick->flags() | Qt::ItemIsUserCheckable);
        tick->setCheckState(chosen.contains(code, Qt::CaseInsensitive) ? Qt::Checked : Qt::Unchecked);
        list_->setItem(row, Tick, tick);
        list_->setItem(row, Code, ReadOnly(code));
        list_->setItem(row, Name, ReadOnly(employee.Trimmed("ygxx_mc")));
        ++row;
    }
    Filter();
}

std::optional<PickedEmployees> EmployeePicker::Run(const QString &typed)
{
    search_->setFocus();
    QTimer::singleShot(0, search_, [=, this] { search_->insert(typed); }); // a window that opens selects what stands in its field
    if (exec() != Accepted) return {};

    PickedEmployees picked;
    for (int row = 0; row < list_->rowCount(); ++row) {
        if (many_ == One ? row != list_->currentRow() : list_->item(row, Tick)->checkState() != Qt::Checked) continue;
        picked.codes << list_->item(row, Code)->text();
        picked.names << list_->item(row, Name)->text();
    }
    return picked;
}

std::vector<int> EmployeePicker::VisibleRows() const
{
    std::vector<int> rows;
    for (int row = 0; row < list_->rowCount(); ++row)
        if (!list_->isRowHidden(row)) rows.push_back(row);
    return rows;
}

void EmployeePicker::Filter()
{
    const QString typed = search_->text().trimmed();
    const auto contains = [&](int row, int column) { return list_->item(row, column)->text().contains(typed, Qt::CaseInsensitive); };
    for (int row = 0; row < list_->rowCount(); ++row) list_->setRowHidden(row, !contains(row, Code) && !contains(row, Name));

    const std::vector<int> visible = VisibleRows();
    if (std::find(visible.begin(), visible.end(), list_->currentRow()) == visible.end())
        list_->setCurrentCell(visible.empty() ? -1 : visible.front(), Code);
    count_->setText("合计：" + QString::number(visible.size()));
}

void EmployeePicker::Search()
{
    const size_t found = VisibleRows().size();
    if (found == 0) search_->selectAll();
    else if (found == 1) TakeCurrent();
    else list_->setFocus();
}

void EmployeePicker::TakeCurrent()
{
    if (list_->currentRow() >= 0) list_->item(list_->currentRow(), Tick)->setCheckState(Qt::Checked);
    accept();
}

void EmployeePicker::Confirm()
{
    if (ticked_) accept();
    else TakeCurrent();
}

void EmployeePicker::Toggle()
{
    if (list_->currentRow() < 0) return;
    QTableWidgetItem *tick = list_->item(list_->currentRow(), Tick);
    tick->setCheckState(tick->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
}

bool EmployeePicker::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return TFbaseform::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    if (watched == search_) {
        if (IsEnter(key)) RunCommand([this] { Search(); });
        else if (key == Qt::Key_Up || key == Qt::Key_Down) list_->setFocus();
        else return false;
        return true;
    }
    if (IsEnter(key)) RunCommand([this] { Confirm(); });
    else if (key == Qt::Key_Space && many_ == Several) Toggle();
    else return false;
    return true;
}
