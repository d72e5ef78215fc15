/*
 * Joins model, view, footer and, on a touch screen, a pager into one list, and passes most calls
 * on to the model or the view. What replaces or filters the rows goes through Renew, which
 * silences the chosen action during the change, chooses a row and then reports once. KeepChosen
 * builds on it and finds the chosen row again by its key, since its place may have changed. A
 * search that is tied to the list gets its turn before a command is given a row.
 */
#include "ui/lists/grid.h"

#include "core/quantities.h"
#include "ui/forms/commands.h"
#include "ui/lists/grid_footer.h"
#include "ui/lists/grid_view.h"
#include "ui/lists/typed_search.h"
#include "ui/touch/grid_pager.h"
#include "ui/touch/touch_screen.h"

#include <QHeaderView>
#include <QScopedValueRollback>
#include <QVBoxLayout>

namespace {
constexpr int rowHeightForFingers = 40;
constexpr int nobody = -1; // in place of a row's number
} // namespace

Grid::Grid(std::vector<Column> columns, const QByteArray &key, QWidget *parent) : QWidget(parent)
{
    model_ = new GridModel(std::move(columns), key);
    view_ = new GridView(*model_);
    // The view refers to the model, so the model is made first and, as the view's child, goes with
    // it.
    model_->setParent(view_);
    footer_ = new GridFooter(*model_, *view_);
    footer_->setVisible(
        std::ranges::any_of(model_->Columns(), [](const Column &column) { return column.footer != Footer::None; }));
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(view_);
    layout->addWidget(footer_);
    setFocusProxy(view_);
    if (IsTouchScreen()) {
        SetRowHeight(rowHeightForFingers);
        layout->addWidget(pager_ = new GridPager(*view_));
    }
}

void Grid::OfferFirstAndLastPage()
{
    if (pager_) pager_->OfferEnds();
}

void Grid::Renew(const std::function<void()> &change, const std::function<int()> &rowToChoose)
{
    {
        // Swapping rows moves the current one, and the action would see a list in the midst of its
        // change. The old value returns even if the change throws.
        const QScopedValueRollback changing(changing_, true);
        change();
        // Asked only after the change, so the answer fits the new rows. In an empty list the limit
        // is -1, which is nobody.
        view_->ChooseRow(std::min(rowToChoose(), model_->rowCount() - 1));
    }
    // Told even if the same row stays chosen, since its contents may be new.
    if (chosen_) chosen_();
}

// Whatever happens to the rows: the chosen one stays chosen. A list that was empty begins on its first one.
void Grid::KeepChosen(const std::function<void()> &change, int ifGone)
{
    // Place and key must be read before the change, as afterwards the number may mean another row.
    const int place = view_->currentIndex().row();
    const bool wasEmpty = model_->rowCount() == 0;
    const QString key = place < 0 ? QString() : model_->Key(place);
    Renew(change, [=, this] {
        if (wasEmpty) return 0;
        const int same = place < 0 ? nobody : model_->Find(key);
        // If nobody was chosen, that remains so. If the chosen row is gone, the caller's ifGone
        // decides.
        return same < 0 && place >= 0 ? ifGone : same;
    });
}

void Grid::ShowRows(Rows rows)
{
    model_->SetRows(std::move(rows));
    view_->MeasureColumns();
}

// The next command would work on somebody else, so nobody takes the place of a row that is gone.
void Grid::SetRows(Rows rows)
{
    KeepChosen([&] { ShowRows(std::move(rows)); }, nobody);
}

void Grid::SetFilter(std::function<bool(const Row &)> fits)
{
    // Here the first row that fits takes over when the filter hides the chosen one.
    KeepChosen([&] { model_->SetFilter(std::move(fits)); }, 0);
}

void Grid::GoOnAfter(const std::function<void()> &removal)
{
    const int place = view_->currentIndex().row();
    removal();
    // The row that moved up is next: after row 2 of five goes, the new row 2 is chosen, and after
    // the last one, row 4, it is row 3. If the removal left a row chosen, that one stays.
    if (!Current()) view_->ChooseRow(std::min(place, model_->rowCount() - 1));
}

void Grid::ChooseWhole(const QString &text, const std::vector<QByteArray> &fields)
{
    const auto has = [&](const Row &row) {
        return std::ranges::any_of(fields, [&](const QByteArray &field) { return SameCode(row.Trimmed(field), text); });
    };
    if (text.isEmpty()) return;
    if (!Current()) view_->ChooseRow(0);
    const auto chosen = Current();
    // A chosen row that already matches wins over an earlier match. Without any match the choice
    // stays as it is.
    if (!chosen || has(*chosen)) return;
    const Rows &rows = GetRows();
    if (const auto found = std::ranges::find_if(rows, has); found != rows.end())
        view_->ChooseRow(int(found - rows.begin()));
}

void Grid::SetFound(Rows rows, const QString &text)
{
    // Results begin at the top, whatever was chosen before. A whole match further down is chosen
    // in a second step, after the first row has been reported.
    Renew([&] { ShowRows(std::move(rows)); }, [] { return 0; });
    std::vector<QByteArray> fields;
    for (const Column &column : Columns()) fields.push_back(column.field);
    ChooseWhole(text, fields);
}

void Grid::SetUnchosen(Rows rows)
{
    Renew([&] { ShowRows(std::move(rows)); }, [] { return nobody; });
}

void Grid::Add(Row row)
{
    // Starts from all rows, not the shown ones, or those hidden by a filter would be lost.
    Rows rows = AllRows();
    rows.push_back(std::move(row));
    SetRows(std::move(rows));
    view_->ChooseRow(model_->rowCount() - 1);
}

void Grid::ReplaceCurrent(Row row) { model_->Replace(view_->currentIndex().row(), std::move(row)); }

void Grid::Replace(Row row) { model_->ReplaceSame(std::move(row)); }

void Grid::RemoveCurrent()
{
    const int place = view_->currentIndex().row();
    // The place serves as ifGone, so the next row moves into the choice, or the new last one if
    // the end was removed.
    KeepChosen([&] { model_->Remove(place); }, place);
}

const Rows &Grid::GetRows() const { return model_->GetRows(); }

const Rows &Grid::AllRows() const { return model_->AllRows(); }

const std::vector<Column> &Grid::Columns() const { return model_->Columns(); }

std::optional<Row> Grid::Current() const
{
    const int row = view_->currentIndex().row();
    // A copy, which stays valid when the list's rows change.
    return row < 0 ? std::nullopt : std::optional(GetRows()[row]);
}

// When a search had to run first, the command gets no row: the one chosen until then may not be
// what was typed.
std::optional<Row> Grid::ForCommand() { return SearchFirst() ? std::nullopt : Current(); }

bool Grid::SearchFirst() { return search_ && search_->RunFirst(); }

void Grid::SearchedBy(TypedSearch &search)
{
    // Only the address is kept, so the search must live as long as the list asks it.
    search_ = &search;
    search.ChoosesIn(*view_);
}

void Grid::GoTo(const QString &key, const QByteArray &field)
{
    if (search_) search_->HasRun(); // this row is meant now
    const int row = model_->Find(key);
    const auto column = std::ranges::find(Columns(), field, &Column::field);
    // An unknown key chooses nobody. Without a known field only the row is chosen, and the focus
    // stays where it is.
    if (row < 0 || field.isEmpty() || column == Columns().end()) return view_->ChooseRow(row);
    view_->setCurrentIndex(model_->index(row, int(column - Columns().begin())));
    view_->setFocus();
}

bool Grid::TakeTyped() { return view_->TakeTyped(); }

void Grid::OnChanged(std::function<void()> action) { model_->changed = std::move(action); }

void Grid::LetTick(Ticking ticking)
{
    if (IsTouchScreen()) ticking.byRow = true; // a finger misses the box
    model_->ticking = std::move(ticking);
}

Rows Grid::Ticked() const
{
    Rows ticked;
    // Also counts ticked rows that a filter hides. LetTick must have been called before, as it
    // names the field.
    std::ranges::copy_if(AllRows(), std::back_inserter(ticked),
                         [this](const Row &row) { return row.Flag(model_->ticking->field); });
    return ticked;
}

void Grid::ToggleCurrent()
{
    if (const QModelIndex tick = model_->TickOf(view_->currentIndex().row()); tick.isValid()) model_->TurnOver(tick);
}

void Grid::TickShown(const std::function<bool(bool)> &tick)
{
    SetTicks([&](const Row &row) {
        const bool ticked = row.Flag(model_->ticking->field);
        // Rows hidden by the filter keep their tick: with 3 of 10 shown, TickAll(false) clears at
        // most those 3.
        return model_->Fits(row) ? tick(ticked) : ticked;
    });
}

void Grid::TickAll(bool ticked)
{
    TickShown([ticked](bool) { return ticked; });
}

void Grid::InvertTicks() { TickShown(std::logical_not()); }

void Grid::SetTicks(const std::function<bool(const Row &)> &isTicked) { model_->SetTicks(isTicked); }

void Grid::OnKey(int key, std::function<void()> action) { view_->OnKey(key, std::move(action)); }

void Grid::OnDoubleClick(std::function<void()> action)
{
    connect(view_, &QTableView::doubleClicked, this, [action = std::move(action)] { RunCommand(action); });
}

void Grid::OnChosen(std::function<void()> action)
{
    chosen_ = std::move(action);
    // To be called once for a list: a further call replaces the action but adds another
    // connection, so it would run twice for each move.
    connect(view_->selectionModel(), &QItemSelectionModel::currentRowChanged, this, [this] {
        if (!changing_) chosen_();
    });
}

void Grid::SetCaption(int column, const QString &caption) { model_->SetCaption(column, caption); }

void Grid::SetEmptyText(const QString &text) { view_->emptyText = text; }
void Grid::HideWhileEmpty(const QByteArrayList &fields) { view_->hidingWhileEmpty = fields; }

void Grid::SetTextColour(std::function<QColor(const Row &)> colour)
{
    // An empty function is not wrapped, since the wrapper would look usable and throw when called.
    // The colours set before then remain.
    if (colour)
        SetCellTextColour([colour = std::move(colour)](const Row &row, const QByteArray &) { return colour(row); });
}

void Grid::SetCellTextColour(std::function<QColor(const Row &, const QByteArray &)> colour)
{
    model_->textColour = std::move(colour);
}

void Grid::SetColumnColour(const QByteArray &field, QColor colour) { model_->columnColours[field] = colour; }

void Grid::SetRowColour(std::function<QColor(const Row &)> colour)
{
    SetCellColour([colour = std::move(colour)](const Row &row, const QByteArray &) { return colour(row); });
}

void Grid::SetCellColour(std::function<QColor(const Row &, const QByteArray &)> colour)
{
    model_->groundColour = std::move(colour);
}

void Grid::ShowCurrentBold() { model_->isCurrentBold = true; }

void Grid::SetRowHeight(int pixels) { view_->verticalHeader()->setDefaultSectionSize(pixels); }

void Grid::MakeDense()
{
    view_->setProperty("role", "dense");
    view_->margins = 12;
}

void Grid::LetOnlyRead()
{
    // Call it after ShowCurrentBold, which would turn this on again.
    model_->isCurrentBold = false;
    view_->setSelectionMode(QTableView::NoSelection);
    view_->setFocusPolicy(Qt::NoFocus);
}

QTableView &Grid::View() const { return *view_; }

void DrawGridIndicator(Grid &grid)
{
    grid.view_->verticalHeader()->show();
    grid.view_->verticalHeader()->setMinimumWidth(40); // for its caption
    // Qt has no accessor for the table's corner button, so it is looked up by its type. The layout
    // makes the label its child.
    auto *corner = grid.view_->findChild<QAbstractButton *>();
    auto *caption = new QLabel("序号");
    caption->setAlignment(Qt::AlignCenter);
    caption->setProperty("role", "header");
    auto *layout = new QVBoxLayout(corner);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(caption);
}
