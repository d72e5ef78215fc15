#include "ui/lists/grid.h"

#include "ui/forms/commands.h"
#include "ui/lists/grid_footer.h"
#include "ui/lists/grid_view.h"

#include <QHeaderView>
#include <QScopedValueRollback>
#include <QVBoxLayout>

Grid::Grid(std::vector<Column> columns, const QByteArray &key, QWidget *parent) : QWidget(parent)
{
    model_ = new GridModel(std::move(columns), key);
    view_ = new GridView(*model_);
    model_->setParent(view_);
    footer_ = new GridFooter(*model_, *view_);
    footer_->setVisible(std::ranges::any_of(model_->Columns(), [](const Column &column) { return column.footer != Footer::None; }));
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addWidget(view_);
    layout->addWidget(footer_);
    setFocusProxy(view_);
}

// Whatever happens to the rows: the chosen one stays chosen, else the one that took its place.
void Grid::KeepChosen(const std::function<void()> &change)
{
    const int place = view_->currentIndex().row();
    const QString key = place < 0 ? QString() : model_->Key(place);
    {
        const QScopedValueRollback changing(changing_, true);
        change();
        const int same = model_->Find(key);
        view_->selectRow(same >= 0 ? same : std::clamp(place, 0, std::max(0, model_->rowCount() - 1)));
    }
    if (chosen_) chosen_();
}

void Grid::SetRows(Rows rows)
{
    KeepChosen([&] {
        model_->SetRows(std::move(rows));
        view_->MeasureColumns();
    });
}

void Grid::SetFilter(std::function<bool(const Row &)> fits)
{
    KeepChosen([&] { model_->SetFilter(std::move(fits)); });
}

void Grid::Add(Row row)
{
    Rows rows = AllRows();
    rows.push_back(std::move(row));
    SetRows(std::move(rows));
    view_->selectRow(model_->rowCount() - 1);
}

void Grid::ReplaceCurrent(Row row) { model_->Replace(view_->currentIndex().row(), std::move(row)); }

void Grid::RemoveCurrent()
{
    KeepChosen([&] { model_->Remove(view_->currentIndex().row()); });
}

const Rows &Grid::GetRows() const { return model_->GetRows(); }

const Rows &Grid::AllRows() const { return model_->AllRows(); }

const std::vector<Column> &Grid::Columns() const { return model_->Columns(); }

std::optional<Row> Grid::Current() const
{
    const int row = view_->currentIndex().row();
    return row < 0 ? std::nullopt : std::optional(GetRows()[row]);
}

void Grid::GoTo(const QString &key)
{
    if (const int row = model_->Find(key); row >= 0) view_->selectRow(row);
}

void Grid::OnKey(int key, std::function<void()> action) { view_->OnKey(key, std::move(action)); }

void Grid::OnDoubleClick(std::function<void()> action)
{
    connect(view_, &QTableView::doubleClicked, this, [action = std::move(action)] { RunCommand(action); });
}

void Grid::OnChosen(std::function<void()> action)
{
    chosen_ = std::move(action);
    connect(view_->selectionModel(), &QItemSelectionModel::currentRowChanged, this, [this] {
        if (!changing_) chosen_();
    });
}

void Grid::SetEmptyText(const QString &text) { view_->emptyText = text; }

void Grid::SetTextColour(std::function<QColor(const Row &)> colour) { model_->textColour = std::move(colour); }

void Grid::SetColumnColour(const QByteArray &field, QColor colour) { model_->columnColours[field] = colour; }

void DrawGridIndicator(Grid &grid)
{
    grid.view_->verticalHeader()->show();
    auto *corner = grid.view_->findChild<QAbstractButton *>();
    auto *caption = new QLabel("序号");
    caption->setAlignment(Qt::AlignCenter);
    caption->setProperty("role", "header");
    auto *layout = new QVBoxLayout(corner);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(caption);
}
