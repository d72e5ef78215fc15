/*
 * Lays a second table over the left columns of a list, with the same model and selection, so both
 * show the same rows and the same choice. Follow copies column widths, row height, place and
 * scroll position from the list, and runs whenever one of its columns is resized, it scrolls or
 * its viewport is moved or resized.
 */
#include "ui/lists/fixed_columns.h"

#include "ui/lists/band_header.h"
#include "ui/lists/grid.h"
#include "ui/lists/grid_view.h"

#include <QEvent>
#include <QScrollBar>

void FixFirstColumns(Grid &grid, int count) { new FixedColumns(static_cast<GridView &>(grid.View()), count); }

FixedColumns::FixedColumns(GridView &list, int count) : QTableView(&list), list_(list)
{
    list.fixedColumns = count;
    setProperty("role", "fixed");
    setAttribute(Qt::WA_TransparentForMouseEvents);
    setFocusPolicy(Qt::NoFocus);
    setModel(list.model());
    // Has to follow setModel, which gives the table a selection model of its own.
    setSelectionModel(list.selectionModel());
    // Else a change of the shared current cell would scroll this table by itself.
    setAutoScroll(false);
    setAlternatingRowColors(true);
    setShowGrid(false);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    verticalHeader()->hide();
    if (dynamic_cast<BandHeader *>(list.horizontalHeader()))
        setHorizontalHeader(new BandHeader(*static_cast<GridModel *>(list.model())));
    else setHorizontalHeader(new CaptionHeader);
    horizontalHeader()->setHighlightSections(false);

    const auto follow = [this] { Follow(); };
    connect(list.horizontalHeader(), &QHeaderView::sectionResized, this, follow);
    connect(list.verticalScrollBar(), &QScrollBar::valueChanged, this, follow);
    // A scroll bar cuts off values beyond its range, so the position is set again when the range
    // has grown.
    connect(verticalScrollBar(), &QScrollBar::rangeChanged, this, follow);
    connect(qApp, &QApplication::focusChanged, this, [this] { viewport()->update(); }); // it shows who has the keys
    list.viewport()->installEventFilter(this);
}

bool FixedColumns::eventFilter(QObject *watched, QEvent *event)
{
    // Other events also come while the list ends.
    const bool isPlaced = event->type() == QEvent::Resize || event->type() == QEvent::Move;
    if (isPlaced && watched == list_.viewport()) Follow();
    return QTableView::eventFilter(watched, event);
}

void FixedColumns::Follow()
{
    constexpr int edge = 1; // at its right
    for (int column = 0; column < list_.fixedColumns; ++column) setColumnWidth(column, list_.columnWidth(column));
    verticalHeader()->setDefaultSectionSize(list_.verticalHeader()->defaultSectionSize());
    // A header of 800 x 30 above a viewport of 800 x 400 gives 800 x 430, of which only the fixed
    // columns' width is kept. Further columns lie beyond that edge.
    QRect place = list_.horizontalHeader()->geometry().united(list_.viewport()->geometry());
    place.setWidth(list_.FixedWidth() + edge);
    setGeometry(place);
    verticalScrollBar()->setValue(list_.verticalScrollBar()->value());
}
