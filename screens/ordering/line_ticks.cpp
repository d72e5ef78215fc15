#include "screens/ordering/line_ticks.h"

#include "ui/forms/commands.h"

#include <QAction>
#include <QHeaderView>
#include <QKeyEvent>

LineTicks::LineTicks(const std::vector<OrderLine> &lines, int current) : QTableWidget(0, 8)
{
    setHorizontalHeaderLabels({"选择", "状态", "菜品名称", "单位", "单价", "数量", "总金额", "菜品小类"});
    setEditTriggers(NoEditTriggers);
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    setAlternatingRowColors(true);
    verticalHeader()->hide();
    horizontalHeader()->setDefaultAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    for (const int column : {4, 5, 6}) horizontalHeaderItem(column)->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
    for (const OrderLine &line : lines) {
        if (!line.IsSaved()) continue;
        const int row = rowCount();
        insertRow(row);
        const QStringList texts = {
            {}, ServingStateName(line.cpzt), line.cpmc, line.cpdw, line.cpdj.Text(), line.cpsl.Shortest(), line.cpzje.Text(), line.cpxlmc};
        for (int column = 0; column < texts.size(); ++column) {
            auto *cell = new QTableWidgetItem(texts[column]);
            if (column >= 4 && column <= 6) cell->setTextAlignment(Qt::AlignRight | Qt::AlignVCenter);
            cell->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable);
            setItem(row, column, cell);
        }
        item(row, 0)->setCheckState(Qt::Unchecked);
        item(row, 0)->setData(Qt::UserRole, line.autoid);
        if (line.autoid == current || row == 0) setCurrentCell(row, 0);
    }
    resizeColumnsToContents();
    horizontalHeader()->setSectionResizeMode(2, QHeaderView::Stretch);
    connect(this, &QTableWidget::cellClicked, this, [this](int row) { Toggle(row); });

    setContextMenuPolicy(Qt::ActionsContextMenu);
    for (const auto &[caption, ticked] : {std::pair{"全部选择", true}, {"全部取消选择", false}}) {
        auto *entry = new QAction(caption, this);
        OnCommand(entry, [this, ticked = ticked] { TickAll(ticked); });
        addAction(entry);
    }
}

std::vector<int> LineTicks::Ticked() const
{
    std::vector<int> lines;
    for (int row = 0; row < rowCount(); ++row)
        if (item(row, 0)->checkState() == Qt::Checked) lines.push_back(item(row, 0)->data(Qt::UserRole).toInt());
    return lines;
}

void LineTicks::TickAll(bool ticked)
{
    for (int row = 0; row < rowCount(); ++row) item(row, 0)->setCheckState(ticked ? Qt::Checked : Qt::Unchecked);
}

void LineTicks::Toggle(int row)
{
    if (QTableWidgetItem *tick = item(row, 0)) tick->setCheckState(tick->checkState() == Qt::Checked ? Qt::Unchecked : Qt::Checked);
}

void LineTicks::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key();
    if (key == Qt::Key_Space || key == Qt::Key_Return || key == Qt::Key_Enter) Toggle(currentRow());
    else QTableWidget::keyPressEvent(event);
}
