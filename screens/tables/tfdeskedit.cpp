/*
 * Puts the form for one table and, for new tables only, the one for a series into tabs. Whichever
 * form finishes closes the whole dialog with its result.
 */
#include "screens/tables/tfdeskedit.h"

#include "screens/tables/one_table.h"
#include "screens/tables/table_series.h"

#include <QKeyEvent>
#include <QTabWidget>

tfdeskedit::tfdeskedit(TableSetup &tables, TableTypes &types, Areas &areas, const Row *row)
    : TFbaseform(row ? "修改餐台信息" : "新增餐台信息"), tabs_(new QTabWidget)
{
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(tabs_);
    AddTab(new OneTable(tables, types, areas, row), row ? "待修改餐台 " : "新增餐台信息 ");
    if (!row) AddTab(new TableSeries(tables, types, areas), "批量添加餐台信息 ");
}

void tfdeskedit::AddTab(TableForm *form, const QString &caption)
{
    forms_.push_back(form);
    tabs_->addTab(form, caption);
    // The forms are looked up when this is called, so a tab added later is refreshed too.
    form->onNewPlace = [this] {
        for (TableForm *one : forms_) one->ReadPlaces();
    };
    connect(form, &QDialog::finished, this, [this, form](int result) {
        // A cancelled form comes here as well; Run then ignores the code.
        code_ = form->Key();
        done(result);
    });
}

std::optional<QString> tfdeskedit::Run() { return exec() == Accepted ? std::optional(code_) : std::nullopt; }

// Page Up belongs to the number that is being typed: only Esc closes this dialog.
bool tfdeskedit::event(QEvent *event)
{
    if (event->type() != QEvent::ShortcutOverride || static_cast<QKeyEvent *>(event)->key() != Qt::Key_PageUp)
        return TFbaseform::event(event);
    // Accepting the override makes Qt deliver Page Up as an ordinary key press instead of
    // triggering a shortcut.
    event->accept();
    return true;
}
