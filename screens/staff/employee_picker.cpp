/*
 * Lets the operator find employees by typing and take one or several. Typing filters the list, and
 * Enter in the search box, Enter in the list or a double click leads to accept. Run then builds
 * the answer from the ticked rows or, for One, from the current row. It tells a cancelled dialog
 * (no value) from a deliberate choice of nobody (an empty PickedEmployees).
 */
#include "screens/staff/employee_picker.h"

#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QTimer>

namespace {

std::vector<Column> Columns(EmployeePicker::Many many)
{
    std::vector<Column> columns{{"员工工号", "ygxx_bh"}, {"员工名称", "ygxx_mc"}};
    if (many == EmployeePicker::Several) columns.insert(columns.begin(), {"选择", "ticked", CheckBox{}});
    // Set after the insertion, so the count stands under whichever column is first.
    columns.front().footer = Footer::Count;
    return columns;
}

} // namespace

EmployeePicker::EmployeePicker(const QString &title, Many many, const Rows &employees, const QStringList &chosen)
    : ChoiceDialog(title), many_(many), search_(new SearchEdit), list_(new Grid(Columns(many), "ygxx_bh"))
{
    auto *top = new QGridLayout;
    AddRow(top, "查找：", search_);
    Page().addLayout(top);
    list_->setMinimumSize(340, 350);
    Page().addWidget(list_, 1);

    if (many == One)
        AddButton(&Bar(), "不选择", [this] {
            nobody_ = true;
            accept();
        });
    AddLastButtons([this] { accept(); });

    list_->LetTick({.byRow = false});
    list_->SetRows(employees);
    list_->SetTicks(
        [&](const Row &employee) { return chosen.contains(employee.Trimmed("ygxx_bh"), Qt::CaseInsensitive); });
    if (many == One && !chosen.isEmpty()) list_->GoTo(chosen.front()); // who only looks and confirms changes nobody
    // Connected after SetTicks, so ticks that were preset don't count as made by hand.
    list_->OnChanged([this] { ticked_ = true; });
    list_->OnKey(Qt::Key_Return, [this] { Confirm(); });
    list_->OnDoubleClick([this] { Confirm(); });
    search_->installEventFilter(this);
    connect(search_, &QLineEdit::textChanged, this, [this] { Filter(); });
}

std::optional<PickedEmployees> EmployeePicker::Run(const QString &typed)
{
    search_->setFocus();
    // A window that opens selects what stands in its field.
    QTimer::singleShot(0, search_, [=, this] { search_->insert(typed); });
    if (exec() != Accepted) return {};
    if (nobody_) return PickedEmployees();

    if (many_ == One && !list_->Current()) return {}; // a search without a hit chooses nobody, and takes nobody away
    PickedEmployees picked;
    const auto take = [&](const Row &employee) {
        picked.codes << employee.Trimmed("ygxx_bh");
        picked.names << employee.Trimmed("ygxx_mc");
    };
    if (many_ == Several) std::ranges::for_each(list_->Ticked(), take);
    else if (const auto employee = list_->Current()) take(*employee);
    return picked;
}

void EmployeePicker::Filter()
{
    // Matches any part of the number or name, so "1" finds both 01 and 10. An empty search matches
    // everyone.
    list_->SetFilter([typed = search_->Value()](const Row &employee) {
        return employee.Text("ygxx_bh").contains(typed, Qt::CaseInsensitive) ||
               employee.Text("ygxx_mc").contains(typed, Qt::CaseInsensitive);
    });
    list_->ChooseWhole(search_->Value(), {"ygxx_bh", "ygxx_mc"});
}

void EmployeePicker::Search()
{
    const size_t found = list_->GetRows().size();
    // Without a hit the typed text is selected, so the next key replaces it. A single hit is taken
    // at once, and so is the current row if only one person is wanted; otherwise the operator goes
    // on in the list.
    if (found == 0) search_->selectAll();
    else if (found == 1 || many_ == One) TakeCurrent();
    else list_->setFocus();
}

void EmployeePicker::TakeCurrent()
{
    // A row that is already ticked must be left alone, since toggling would remove the employee.
    // With One the tick doesn't matter, as Run reads the current row.
    if (const auto employee = list_->Current(); employee && !employee->Flag("ticked")) list_->ToggleCurrent();
    accept();
}

void EmployeePicker::Confirm()
{
    // After ticking two rows by hand, Enter on a third confirms just the two. Without any tick by
    // hand, the current row is added to the preset ones.
    if (ticked_) accept();
    else TakeCurrent();
}

bool EmployeePicker::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != search_ || event->type() != QEvent::KeyPress) return ChoiceDialog::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    // Handled keys are reported as consumed, so Enter doesn't also reach the dialog's own buttons.
    // An arrow key only moves the focus to the list.
    if (IsEnter(key)) RunCommand([this] { Search(); });
    else if (key == Qt::Key_Up || key == Qt::Key_Down) list_->setFocus();
    else return false;
    return true;
}
