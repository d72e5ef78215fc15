/*
 * Shows a printout on screen and lets the user print it or export it as a PDF. Sheets paints the
 * pages in a scroll area, shrunk where the screen is too narrow; ReportPreview adds the buttons
 * and remembers in wasKept_ whether anything was really put out. ShowReport is the way in for
 * report data: it loads and fills the template, prints or previews it, and turns an Error into a
 * message and false.
 */
#include "ui/templates/report_preview.h"

#include "core/error.h"
#include "ui/forms/boxes.h"
#include "ui/forms/file_choice.h"
#include "ui/templates/filled_report.h"
#include "ui/theme/palette.h"

#include <QPaintEvent>
#include <QPainter>
#include <QScreen>
#include <QScrollArea>

namespace {

// The sheets of paper, one below the other. Only those in sight are painted.
class Sheets : public QWidget {
public:
    // The scale is at most 1. With 1000 pixels to fill and a page 1944 wide it is (1000 - 28) /
    // 1944 = 0.5. The sheet's size uses scale_, so scale_ must stay declared before sheet_.
    Sheets(const Printout &report, int widest)
        : report_(report), scale_(std::min(1.0, (widest - 2 * gap) / report.PageSize().width())),
          sheet_((report.PageSize() * scale_).toSize())
    {
        // There is one gap more than there are pages: two sheets 500 high need 2 * 514 + 14 =
        // 1042.
        setFixedSize(sheet_.width() + 2 * gap, report.PageCount() * (sheet_.height() + gap) + gap);
    }

protected:
    void paintEvent(QPaintEvent *event) override
    {
        QPainter painter(this);
        painter.setClipRect(event->rect());
        for (int page = 0; page < report_.PageCount(); ++page) {
            const QRect sheet({gap, gap + page * (sheet_.height() + gap)}, sheet_);
            // The outline reaches one pixel beyond the rectangle at the right and bottom, so a
            // strip that touches only this edge must count as well.
            if (!sheet.adjusted(0, 0, 1, 1).intersects(event->rect())) continue;
            // Without save and restore, the shift and scale of one page would add to those of the
            // next.
            painter.save();
            painter.setPen(Colour::Edge);
            painter.setBrush(Colour::Surface);
            painter.drawRect(sheet);
            painter.translate(sheet.topLeft());
            painter.scale(scale_, scale_);
            report_.PaintPage(painter, page);
            painter.restore();
        }
    }

private:
    static constexpr int gap = 14;

    // Not owned: the printout must outlive this widget.
    const Printout &report_;
    const double scale_; // a wide sheet is shown smaller
    const QSize sheet_;
};

} // namespace

ReportPreview::ReportPreview(const Printout &report, const QString &title)
    : TFbaseform("打印预览"), report_(report), title_(title)
{
    constexpr int around = 72; // the window's frame and margins, and the scroll bar
    const QSize room = screen()->availableSize() - QSize(0, around);
    auto *sheets = new Sheets(report, room.width() - around);
    auto *view = new QScrollArea;
    view->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    view->setWidget(sheets);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    bar->addWidget(new QLabel("共" + QString::number(report.PageCount()) + "页"));
    bar->addStretch();
    AddButton(bar, "导出PDF(F4)", [this] { Export(); });
    AddMainButton(bar, "打印(F5)", [this] {
        // After a cancelled dialog the preview stays open and nothing counts as kept.
        if (!report_.AskAndPrint()) return;
        wasKept_ = true;
        accept();
    });
    AddCancelButton(bar, "关闭(Esc)");

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 14);
    page->setSpacing(14);
    page->addWidget(view, 1);
    page->addLayout(bar);
    view->setFocus();
    // Wide enough for the sheets, at least 900, but cut to the free screen.
    resize(QSize(std::max(900, sheets->width() + around), 1200).boundedTo(room));
}

void ReportPreview::Export()
{
    QString path = ChooseNewFile("请选择PDF文档的保存位置", "PDF文档 (*.pdf)", NameWithDay(title_));
    if (path.isEmpty()) return;
    // Added before the question about overwriting, so that the question is about the file that
    // will really be written.
    if (!path.endsWith(".pdf", Qt::CaseInsensitive)) path += ".pdf";
    if (!MayWriteOver(path)) return;
    // Throws on failure, so neither the flag nor the success message follows a file that was not
    // written.
    report_.SavePdf(path);
    wasKept_ = true;
    ShowSuccessBox("数据导出成功！");
}

bool ShowReport(const ReportData &data, ReportOutput output)
{
    try {
        const FilledReport report(ReportTemplate::Load(data.templateName), data);
        if (output == ReportOutput::Print) return report.AskAndPrint();
        ReportPreview preview(report);
        preview.exec();
        return preview.WasKept();
    } catch (const Error &error) {
        ShowMessageBox(error.Text());
        return false;
    }
}
