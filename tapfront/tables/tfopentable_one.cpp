/*
 * Registers the guests of one table: their number, the waiters and a manager, with a keypad for
 * the number. The buttons, F5 and Enter in the last field lead to Save(), which hands the entries
 * to task_.accept and closes the dialog if that doesn't throw. Opening as a party skips the
 * entries and just reports that end. Run() shows the dialog and returns how it ended.
 */
#include "tapfront/tables/tfopentable_one.h"

#include "core/station_settings.h"
#include "core/tdm.h"
#include "rules/staff/employees.h"
#include "screens/table_service/registration_parts.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/touch/keypad.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QPushButton>

namespace tapfront {

// The task is kept by reference and must live as long as the dialog. The staff list is read before
// the fields are made, since they look up names in it.
tfopentable_one::tfopentable_one(const RegistrationTask &task)
    : TFbaseform(RegistrationTitle(task)), task_(task), employees_(Employees(DM().db).ServingGuests())
{
    auto *left = new QVBoxLayout;
    left->setSpacing(20);
    left->addWidget(MakeTableFacts(task));
    // MakeFields() creates guests_, so it has to come before the keypad that is tied to that
    // field.
    left->addLayout(MakeFields());
    left->addStretch();
    auto *sides = new QHBoxLayout;
    sides->setSpacing(24);
    sides->addLayout(left, 1);
    sides->addWidget(new Keypad(Keypad::Calculator, guests_));

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 20, 24, 20);
    page->setSpacing(20);
    page->addLayout(sides);
    page->addLayout(MakeButtons());
    OnKey(this, Qt::Key_F5, [this] { SaveAsLastTime(); });
    setMinimumWidth(780);
}

QLayout *tfopentable_one::MakeFields()
{
    auto *rows = new QGridLayout;
    rows->setVerticalSpacing(14);
    AddRow(rows, "宾客人数：", guests_ = new TextEdit(QString::number(task_.preset.guests), 5));
    guests_->setObjectName("cxcurrencyedit1");
    guests_->setProperty("role", "large");
    guests_->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    guests_->setInputMethodHints(Qt::ImhDigitsOnly);
    AddRow(rows, "服务员工：", waiters_ = MakeStaffField(TFpub_select::Several, task_.preset.waiters));
    AddRow(rows, "营销经理：", manager_ = MakeStaffField(TFpub_select::OneOrNobody, task_.preset.manager));
    for (QWidget *field : std::initializer_list<QWidget *>{guests_, waiters_, manager_}) WalkWithKeys(field);
    return rows;
}

// Those who no longer serve stay on the bill until somebody picks anew.
PickEdit *tfopentable_one::MakeStaffField(TFpub_select::Mode mode, const QString &codes)
{
    // The value keeps all the codes, while the text names those found in the staff list: with
    // "3,7" and 7 gone from the list, only the name of 3 is shown, yet both codes are saved.
    auto *field = new PickEdit({codes, Named(codes.split(',')).name}, [=, this]() -> std::optional<Option> {
        // Looked up at the tap, not captured, because the member isn't set yet while its field is
        // being made.
        const PickEdit *self = mode == TFpub_select::Several ? waiters_ : manager_;
        const auto chosen = TFpub_select(mode, employees_, self->Value().split(',')).Run();
        // No result means the selection was cancelled, and the field stays as it was. An empty
        // choice is a result and goes on to clear it.
        if (!chosen) return {};
        return Named(TrimmedTextsOf(*chosen, "ygxx_bh"));
    });
    field->setPlaceholderText("轻触选择");
    return field;
}

// Walks the staff list rather than the wanted codes, so a code given twice appears once and
// unknown ones drop out. "7,3" becomes "3,7" if 3 stands first in the list.
Option tfopentable_one::Named(const QStringList &wanted) const
{
    QStringList codes, names;
    for (const Row &employee : employees_) {
        if (!wanted.contains(employee.Trimmed("ygxx_bh"), Qt::CaseInsensitive)) continue;
        codes << employee.Trimmed("ygxx_bh");
        names << employee.Trimmed("ygxx_mc");
    }
    return {codes.join(','), names.join(',')};
}

QLayout *tfopentable_one::MakeButtons()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(14);
    // A party can be opened just for new guests, and nothing typed here is passed on.
    if (task_.occasion == RegistrationTask::NewGuests)
        AddButton(row, "团体开台", [this] {
            end_ = RegistrationEnd::AsParty;
            accept();
        });
    row->addStretch();
    const QString verb = task_.occasion == RegistrationTask::Change ? "修改" : "开台";
    AddButton(row, "仅" + verb, [this] { Save(false); });
    if (task_.offersOrdering) AddButton(row, verb + "并点菜", [this] { Save(true); })->setProperty("role", "main");
    AddCancelButton(row);
    return row;
}

// end_ starts as Cancelled, so leaving by any way that doesn't set it reports that.
RegistrationEnd tfopentable_one::Run()
{
    guests_->setFocus();
    guests_->selectAll(); // the first digit replaces it
    exec();
    return end_;
}

// The remembered choice counts only where this task offers ordering; otherwise nothing is ordered
// next.
void tfopentable_one::SaveAsLastTime() { Save(task_.offersOrdering && SystemIni::ordersAfterOpening.In(DM().system)); }

// An empty text or one like "2.5" isn't a whole number and is refused before the task sees it.
// Incomplete, thrown here or by the task, puts the cursor into the field concerned and is passed
// on; the dialog stays open because accept() isn't reached.
void tfopentable_one::Save(bool orderNext)
{
    bool isWhole = false;
    const int guests = guests_->text().trimmed().toInt(&isWhole);
    try {
        if (!isWhole) throw Incomplete(Missing::Guests, "宾客人数填写错误，请检查确认！");
        task_.accept({guests, waiters_->Value(), manager_->Value(), task_.preset.note, orderNext});
    } catch (const Incomplete &error) {
        (error.what == Missing::Waiters ? static_cast<QWidget *>(waiters_) : guests_)->setFocus();
        guests_->selectAll();
        throw;
    }
    end_ = RegistrationEnd::Accepted;
    accept();
    SystemIni::ordersAfterOpening.Store(DM().system, orderNext);
}

bool tfopentable_one::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != manager_ || !IsEnterPress(*event)) return TFbaseform::eventFilter(watched, event);
    RunCommand([this] { SaveAsLastTime(); });
    return true;
}

} // namespace tapfront
