#include "ui/templates/printout.h"

#include "core/error.h"
#include "core/whole_file.h"

#include <QApplication>
#include <QPainter>
#include <QPdfWriter>
#include <QPrintDialog>
#include <QPrinter>
#include <QPrinterInfo>
#include <QScreen>
#include <QTimer>

namespace {

const QString noOutput = "无法输出到所选的打印机或文件，请检查！";

// Its options make it higher, and their buttons would be below the screen.
class PrinterChoice : public QPrintDialog {
public:
    using QPrintDialog::QPrintDialog;

protected:
    void resizeEvent(QResizeEvent *event) override
    {
        QPrintDialog::resizeEvent(event);
        const QRect room = screen()->availableGeometry();
        const QSize free = room.size() - frameGeometry().size();
        const QPoint place(std::min(x(), room.x() + free.width()), std::min(y(), room.y() + free.height()));
        if (place != pos()) move(std::max(place.x(), room.x()), std::max(place.y(), room.y()));
    }
};

} // namespace

QSizeF Printout::PageSize() const { return paper_.size * ReportTemplate::PixelsPerMillimetre(); }

// A driver that refuses the paper keeps its own. The report then stands in its corner, in its true size.
void Printout::SetPaperOf(QPagedPaintDevice &device) const
{
    device.setPageSize(QPageSize(paper_.size, QPageSize::Millimeter, {}, QPageSize::ExactMatch));
}

bool Printout::AskAndPrint() const
{
    if (QPrinterInfo::availablePrinterNames().isEmpty()) throw Error("本机没有安装打印机，不能打印！");
    QPrinter printer(QPrinter::HighResolution);
    printer.setFullPage(true);
    SetPaperOf(printer);
    PrinterChoice choice(&printer, QApplication::activeWindow());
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
    printer.setFullPage(true);
    SetPaperOf(printer);
    printer.setDocName(name_);
    PaintOn(printer, wanted);
}

void Printout::SavePdf(const QString &path) const
{
    WholeFile file(path); // as a whole or not at all
    if (!file.open(QFile::WriteOnly)) throw Error(noOutput);
    {
        QPdfWriter pages(&file);
        pages.setPageLayout({QPageSize(QPageSize::A4), QPageLayout::Portrait, {}}); // the report has its own margins
        SetPaperOf(pages);
        pages.setTitle(name_);
        PaintOn(pages, {});
    }
    if (!file.commit()) throw Error(noOutput);
}

void Printout::PaintOn(QPagedPaintDevice &device, const QPageRanges &wanted) const
{
    QPainter painter;
    if (!painter.begin(&device)) throw Error(noOutput);
    const double scale = device.logicalDpiX() / 25.4 / ReportTemplate::PixelsPerMillimetre();
    painter.scale(scale, scale);
    bool isFirst = true;
    for (int page = 0; page < PageCount(); ++page) {
        if (!wanted.isEmpty() && !wanted.contains(page + 1)) continue;
        if (!isFirst) device.newPage();
        isFirst = false;
        PaintPage(painter, page);
    }
}
