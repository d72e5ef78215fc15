#include "ui/templates/filled_report.h"

#include "core/error.h"
#include "ui/templates/fill_names.h"
#include "ui/theme/palette.h"
#include "ui/touch/touch_screen.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>
#include <QPrintDialog>
#include <QPrinter>
#include <QTimer>

#include <cmath>

FilledReport::FilledReport(const ReportTemplate &form, const ReportData &data) : fileName_(form.fileName), paper_(form.paper)
{
    QTextOption option;
    option.setUseDesignMetrics(true); // the same line breaks on every printer
    option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
    document_.setUndoRedoEnabled(false);
    document_.setDefaultTextOption(option);
    document_.setDefaultFont(ReportTemplate::Font());
    document_.setDocumentMargin(0);
    document_.setHtml(form.html);
    FillNames(document_, data);

    const double scale = ReportTemplate::PixelsPerMillimetre();
    if (paper_.IsRoll()) {
        document_.setTextWidth(paper_.Inside().width() * scale);
        paper_.size.setHeight(std::ceil(document_.size().height() / scale) + paper_.margins.top() + paper_.margins.bottom());
    } else {
        document_.setPageSize(paper_.Inside() * scale);
    }
}

QSizeF FilledReport::PageSize() const { return paper_.size * ReportTemplate::PixelsPerMillimetre(); }

void FilledReport::PaintPage(QPainter &painter, int page) const
{
    const double scale = ReportTemplate::PixelsPerMillimetre();
    const QSizeF inside = paper_.Inside() * scale;
    QAbstractTextDocumentLayout::PaintContext part;
    part.clip = QRectF({0, page * inside.height()}, inside).adjusted(-1, 0, 1, 0); // with a table's outer lines
    if (page + 1 < PageCount()) part.clip.adjust(0, 0, 0, -2);                     // but not the next page's first one
    part.palette.setColor(QPalette::Text, Colour::TextBlack);
    painter.save();
    painter.translate(paper_.margins.left() * scale, paper_.margins.top() * scale - part.clip.top());
    painter.setClipRect(part.clip, Qt::IntersectClip);
    document_.documentLayout()->draw(&painter, part);
    painter.restore();
}

// A driver that refuses the paper keeps its own. The report then stands in its corner, in its true size.
void FilledReport::SetPaperOf(QPrinter &printer) const
{
    printer.setFullPage(true);
    printer.setPageSize(QPageSize(paper_.size, QPageSize::Millimeter, {}, QPageSize::ExactMatch));
}

bool FilledReport::AskAndPrint() const
{
    QPrinter printer(QPrinter::HighResolution);
    SetPaperOf(printer);
    QPrintDialog choice(&printer, QApplication::activeWindow());
    choice.setMinMax(1, PageCount());
    // The printer's properties are higher than a touch screen, and the template names the paper. Opening shows their button anew.
    if (auto *properties = choice.findChild<QWidget *>("properties"); properties && IsTouchScreen())
        QTimer::singleShot(0, properties, &QWidget::hide);
    if (choice.exec() != QDialog::Accepted) return false;
    Print(printer);
    return true;
}

void FilledReport::Print(QPrinter &printer) const
{
    const QPageRanges wanted = printer.pageRanges();
    if (wanted.firstPage() > PageCount()) throw Error("没有所选的页码，不能打印！");
    SetPaperOf(printer);
    printer.setDocName(fileName_);
    QPainter painter;
    if (!painter.begin(&printer)) throw Error("无法输出到所选的打印机或文件，请检查！");
    const double scale = printer.resolution() / 25.4 / ReportTemplate::PixelsPerMillimetre();
    painter.scale(scale, scale);
    bool isFirst = true;
    for (int page = 0; page < PageCount(); ++page) {
        if (!wanted.isEmpty() && !wanted.contains(page + 1)) continue;
        if (!isFirst) printer.newPage();
        isFirst = false;
        PaintPage(painter, page);
    }
}

void FilledReport::SavePdf(const QString &path) const
{
    QPrinter file(QPrinter::HighResolution);
    file.setOutputFormat(QPrinter::PdfFormat);
    file.setOutputFileName(path);
    Print(file);
}
