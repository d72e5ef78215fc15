/*
 * Paints the model's footer texts under the columns of the view. Positions and widths are asked
 * for at each paint and not kept, so new rows, changed cells, resized columns and scrolling need
 * nothing but a repaint. Model and view are held by reference and must outlive the painting.
 */
#include "ui/lists/grid_footer.h"

#include "ui/lists/grid_view.h"
#include "ui/theme/palette.h"

#include <QHeaderView>
#include <QPainter>
#include <QScrollBar>

GridFooter::GridFooter(const GridModel &model, const GridView &view) : model_(model), view_(view)
{
    setFixedHeight(30);
    const auto repaint = [this] { update(); };
    connect(&model, &QAbstractItemModel::modelReset, this, repaint);
    connect(&model, &QAbstractItemModel::dataChanged, this, repaint);
    connect(view.horizontalHeader(), &QHeaderView::sectionResized, this, repaint);
    connect(view.horizontalScrollBar(), &QScrollBar::valueChanged, this, repaint);
}

void GridFooter::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    QFont bold = font();
    bold.setBold(true);
    painter.setFont(bold);
    painter.setPen(Colour::Text);
    const int left = view_.viewport()->x() + 8;
    for (int i = 0; i < model_.columnCount(); ++i) {
        if (view_.isColumnHidden(i)) continue;
        const Column &column = model_.Columns()[i];
        const bool isFixed = i < view_.fixedColumns;
        // The header's position leaves scrolling out, so fixed columns stay; the others move with
        // the viewport.
        const int position = isFixed ? view_.horizontalHeader()->sectionPosition(i) : view_.columnViewportPosition(i);
        // 8 pixels stay free at both sides: with the viewport at 0, a column at 100 that is 80
        // wide has its text between 108 and 172.
        const int start = left + position, end = start + view_.columnWidth(i) - 16;
        // Fixed columns come first in the loop and are painted before this clip; later texts can't
        // run over them.
        if (!isFixed && view_.fixedColumns > 0) painter.setClipRect(rect().adjusted(view_.FixedWidth(), 0, 0, 0));
        // A text wider than its column runs on into the space beside it.
        const QRect place = column.IsNumeric() ? QRect(0, 0, end, height())
                                               : QRect(start, 0, width() - start, height());
        painter.drawText(place, Qt::AlignVCenter | (column.IsNumeric() ? Qt::AlignRight : Qt::AlignLeft),
                         model_.FooterTexts()[i]);
    }
}
