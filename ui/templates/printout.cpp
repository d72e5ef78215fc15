#include "ui/templates/printout.h"

#include "core/error.h"

#include <QApplication>
#include <QPainter>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <QTimer>

QSizeF Printout::PageSize() const { return paper_.size * ReportTemplate::PixelsPerMillimetre(); }

// A driver that refuses the paper keeps its own. The report then stands in its corner, in its true size.
void Printout::SetPaperOf(QPrinter &printer) const
{
    printer.setFullPage(true);
    printer.setPageSize(QPageSize(paper_.size, QPageSize::Millimeter, {}, QPageSize::ExactMatch));
}

bool Printout::AskAndPrint() const
{
    if (QPrinterInfo::availablePrinterNames().isEmpty()) throw Error("本机没有安装打印机，不能打印！");
    QPrinter printer(QPrinter::HighResolution);
    SetPaperOf(printer);
    QPrintDialog choice(&printer, QApplication::activeWindow());
    choice.setMinMax(1, PageCount());
    choice.setOption(QPrintDialog::PrintToFile, false); // its file dialog could delete; the preview has one of ours
    // The printer's properties are higher than the screen, and the paper is known. Opening shows their button anew.
    if (auto *properties = choice.findChild<QWidget *>("properties")) QTimer::singleShot(0, properties, &QWidget::hide);
    if (choice.exec() != QDialog::Accepted) return false;
    Print(printer);
    return true;
}

void Printout::Print(QPrinter &printer) const
{
    const QPageRanges wanted = printer.pageRanges();
    if (wanted.firstPage() > PageCount()) throw Error("没有所选的页码，不能打印！");
    SetPaperOf(printer);
    printer.setDocName(name_);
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

void Printout::SavePdf(const QString &path) const
{
    QPrinter file(QPrinter::HighResolution);
    file.setOutputFormat(QPrinter::PdfFormat);
    file.setOutputFileName(path);
    Print(file);
}
