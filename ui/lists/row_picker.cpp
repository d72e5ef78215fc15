/*
 * Lets the operator narrow a list by typing, running find again at each change of the text, and
 * hands the current row back through PickRow() once Enter or a double click has accepted it.
 */
#include "ui/lists/row_picker.h"

#include "ui/forms/commands.h"
#include "ui/lists/field_keys.h"

RowPicker::RowPicker(const QString &title, const QString &group, std::vector<Column> columns, const Find &find)
    : TillDialog(title, group, "选中"), found_(new Grid(std::move(columns), {}))
{
    auto *search = AddField("输入查询条件：", new SearchEdit);
    AddWide(found_);
    found_->setMinimumSize(560, 300);
    found_->SetEmptyText("没有找到符合条件的记录");
    found_->SetRows(find({}));
    // The lambda keeps its own copy of find, since the caller's may be gone by the time somebody
    // types.
    connect(search, &QLineEdit::textChanged, this,
            [=, this] { ShowErrorsOf([&] { found_->SetFound(find(search->Value()), search->Value()); }); });

    const auto pick = [this] {
        if (found_->Current()) accept();
    };
    found_->OnKey(Qt::Key_Return, pick);
    found_->OnDoubleClick(pick);
    SteerFrom(search, found_);
    OnEnterIn(search, pick);
    Check(search, [this] { return found_->Current().has_value(); });
    LeaveLogToRule();
    OnSave([] { return QString(); });
}

std::optional<Row> RowPicker::PickRow() { return Run() ? found_->Current() : std::nullopt; }
