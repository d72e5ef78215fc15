#include "screens/ordering/request_catalogue.h"

#include "core/pinyin.h"

#include <QHeaderView>
#include <QKeyEvent>

namespace {

enum { Tick, Code, Request, Charge };

} // namespace

RequestCatalogue::RequestCatalogue(const Rows &requests) : QTableWidget(int(requests.size()), 4), requests_(requests)
{
    setHorizontalHeaderLabels({"选择", "编号", "制作要求", "加收费用"});
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    setEditTriggers(NoEditTriggers);
    setAlternatingRowColors(true);
    setShowGrid(false);
    setTabKeyNavigation(false);
    setToolTip("双击进行选择！");
    verticalHeader()->hide();
    verticalHeader()->setDefaultSectionSize(32);
    horizontalHeader()->setHighlightSections(false);
    horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    horizontalHeader()->setSectionResizeMode(Request, QHeaderView::Stretch);
    setColumnWidth(Tick, 56);
    setColumnWidth(Code, 64);
    setColumnWidth(Charge, 88);

    for (int row = 0; row < rowCount(); ++row) {
        const Row &request = requests_[size_t(row)];
        const Money fee = request.Amount("zzyq_fyje");
        const auto put = [&](int column, const QString &text) {
            auto *cell = new QTableWidgetItem(text);
            setItem(row, column, cell);
            return cell;
        };
        put(Tick, {})->setCheckState(Qt::Unchecked);
        put(Code, request.Trimmed("zzyq_bh"));
        put(Request, request.Trimmed("zzyq_mc"));
        put(Charge, fee == Money{} ? QString() : fee.Text())->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
    }
    horizontalHeaderItem(Charge)->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
    setCurrentCell(rowCount() ? 0 : -1, Request);

    connect(this, &QTableWidget::cellClicked, this, [this](int, int column) {
        if (column == Tick) Toggle();
    });
    connect(this, &QTableWidget::cellDoubleClicked, this, [this](int, int column) {
        if (column != Tick) Toggle();
    });
}

void RequestCatalogue::Filter(const QString &text, const QString &category)
{
    int first = -1;
    for (int row = 0; row < rowCount(); ++row) {
        const QString request = item(row, Request)->text();
        const bool fits = item(row, Code)->text().contains(text, Qt::CaseInsensitive) || request.contains(text, Qt::CaseInsensitive) ||
                          MakeMnemonicCode(request).contains(text, Qt::CaseInsensitive);
        const bool shown = fits && (category == "-1" || category == requests_[size_t(row)].Trimmed("zzyq_cpxlbh"));
        setRowHidden(row, !shown);
        if (shown && first < 0) first = row;
    }
    if (currentRow() < 0 || isRowHidden(currentRow())) setCurrentCell(first, Request);
}

bool RequestCatalogue::HasVisible() const { return currentRow() >= 0; }

void RequestCatalogue::Toggle()
{
    if (currentRow() < 0) return;
    const QString request = item(currentRow(), Request)->text();
    if (request.isEmpty()) return;
    QTableWidgetItem *tick = item(currentRow(), Tick);
    const bool ticked = tick->checkState() != Qt::Checked;
    tick->setCheckState(ticked ? Qt::Checked : Qt::Unchecked);
    if (onToggled) onToggled(request, ticked);
}

void RequestCatalogue::Untick(const QString &request)
{
    for (int row = 0; row < rowCount(); ++row)
        if (item(row, Request)->text() == request) item(row, Tick)->setCheckState(Qt::Unchecked);
}

Money RequestCatalogue::Fee() const
{
    Money fee;
    for (int row = 0; row < rowCount(); ++row)
        if (!isRowHidden(row) && item(row, Tick)->checkState() == Qt::Checked) fee += requests_[size_t(row)].Amount("zzyq_fyje");
    return fee;
}

void RequestCatalogue::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key();
    if (key == Qt::Key_Space || key == Qt::Key_Return || key == Qt::Key_Enter) Toggle();
    else QTableWidget::keyPressEvent(event);
}
