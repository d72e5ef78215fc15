/*
 * Holds entered lines as grid rows under ids that lastId_ counts upwards and doesn't reuse, even
 * when SetLines brings another document. typed_ remembers the ids that Append added or Change
 * altered, and MayTakeOver warns by them. New rows go in through Show, which then calls onChanged;
 * DeleteCurrent removes its row directly and therefore calls onChanged itself.
 */
#include "stockroom/common/line_grid.h"

#include "core/quantities.h"
#include "stockroom/common/commands.h"
#include "stockroom/common/tf_kcgl_sl.h"
#include "ui/forms/boxes.h"

namespace stockroom {

LineGrid::LineGrid(const std::vector<Column> &columns) : Grid(columns) { SetRows({}); }

void LineGrid::Show(Rows rows)
{
    SetRows(std::move(rows));
    if (onChanged) onChanged();
}

void LineGrid::SetLines(const DocumentLines &lines)
{
    Rows rows;
    typed_.clear();
    // With lastId_ at 7, three lines get the ids 8, 9 and 10, and the list goes to 8.
    const qint64 first = lastId_ + 1;
    for (const DocumentLine &line : lines) rows.push_back(line.AsRow(++lastId_));
    Show(std::move(rows));
    GoTo(QString::number(first)); // the line chosen before is gone
}

int LineGrid::TypedLines() const
{
    // Counted over the rows, since typed_ keeps the ids of deleted lines.
    return int(std::ranges::count_if(AllRows(), [this](const Row &line) { return typed_.contains(line.Id()); }));
}

bool LineGrid::MayTakeOver(QStringList odd) const
{
    const int typed = TypedLines();
    if (typed > 0) odd << QString("已经录入的%1种商品将被替换。").arg(typed);
    return odd.empty() || ShowUnlikelyBox((odd << "确定要载入吗？").join("<br>")) == BoxAnswer::Confirmed;
}

void LineGrid::Append(const DocumentLines &lines)
{
    if (lines.empty()) return;
    Rows rows = AllRows();
    for (const DocumentLine &line : lines) {
        rows.push_back(line.AsRow(++lastId_));
        typed_.insert(lastId_);
    }
    Show(std::move(rows));
    GoTo(QString::number(lastId_));
}

void LineGrid::Enter(const Row &goods)
{
    const auto entered = std::ranges::find_if(
        AllRows(), [&](const Row &line) { return SameCode(line.Text("bh"), goods.Text("spxx_bh")); });
    if (entered != AllRows().end()) {
        // A copy, because Change replaces the rows that `entered` points into.
        const Row line = *entered;
        GoTo(line.Text("id"));
        if (IsConfirmed("该物料已经添加过了，是否要修改该物料信息？")) Change(line);
        return;
    }
    TF_kcgl_sl dialog(DocumentLine::OfGoods(goods));
    if (dialog.Run()) Append({dialog.Entered()});
}

void LineGrid::Change(const Row &line)
{
    TF_kcgl_sl dialog(DocumentLine::From(line));
    if (!dialog.Run()) return;
    typed_.insert(line.Id());
    Rows rows = AllRows();
    // The new row keeps the old id, so the line stays in its place and remains known to typed_.
    std::ranges::replace_if(
        rows, [&](const Row &row) { return row.Id() == line.Id(); }, dialog.Entered().AsRow(line.Id()));
    Show(std::move(rows));
}

void LineGrid::ChangeCurrent()
{
    if (const auto line = Current()) Change(*line);
}

void LineGrid::DeleteCurrent()
{
    if (!Current()) return;
    RemoveCurrent();
    if (onChanged) onChanged();
}

} // namespace stockroom
