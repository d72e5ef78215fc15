/*
 * Makes a printout from a form and its data: the constructor fills and lays out the document, and
 * PaintPage draws one page-high strip of it. Layout is in pixels, paper in millimetres, and scale
 * converts between them.
 */
#include "ui/templates/filled_report.h"

#include "ui/templates/fill_names.h"
#include "ui/theme/palette.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>

#include <cmath>

FilledReport::FilledReport(const ReportTemplate &form, const ReportData &data) : Printout(form.fileName, form.paper)
{
    QTextOption option;
    option.setUseDesignMetrics(true); // the same line breaks on every printer
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    document_.setUndoRedoEnabled(false);
    document_.setDefaultTextOption(option);
    document_.setDefaultFont(ReportTemplate::Font());
    document_.setDocumentMargin(0);
    document_.setHtml(form.html);
    // Must come before the size is taken below, since values and repeated rows change the height.
    FillNames(document_, data);

    const double scale = ReportTemplate::PixelsPerMillimetre();
    if (paper_.IsRoll()) {
        document_.setTextWidth(paper_.Inside().width() * scale);
        // A roll becomes as long as its content: 120.3 mm with margins of 3 mm each gives 121 + 3
        // + 3 = 127 mm.
        paper_.size.setHeight(std::ceil(document_.size().height() / scale) + paper_.margins.top() +
                              paper_.margins.bottom());
    } else {
        document_.setPageSize(paper_.Inside() * scale);
    }
}

void FilledReport::PaintPage(QPainter &painter, int page) const
{
    const double scale = ReportTemplate::PixelsPerMillimetre();
    const QSizeF inside = paper_.Inside() * scale;
    QAbstractTextDocumentLayout::PaintContext part;
    part.clip = QRectF({0, page * inside.height()}, inside).adjusted(-1, 0, 1, 0); // with a table's outer lines
    if (page + 1 < PageCount()) part.clip.adjust(0, 0, 0, -2);                     // but not the next page's first one
    part.palette.setColor(QPalette::Text, Colour::TextBlack);
    painter.save();
    // Moves the strip up to the top margin: with pages 1000 high, page 2 starts at 2000 in the
    // document and is shifted back by that.
    painter.translate(paper_.margins.left() * scale, paper_.margins.top() * scale - part.clip.top());
    painter.setClipRect(part.clip, Qt::IntersectClip);
    document_.documentLayout()->draw(&painter, part);
    painter.restore();
}
