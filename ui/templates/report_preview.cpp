#include "ui/templates/report_preview.h"

#include "core/error.h"
#include "ui/forms/boxes.h"
#include "ui/theme/palette.h"

#include <QFileDialog>
#include <QPaintEvent>
#include <QPainter>
#include <QScreen>
#include <QScrollArea>

namespace {

// The sheets of paper, one below the other. Only those in sight are painted.
class Sheets : public QWidget {
public:
    explicit Sheets(const FilledReport &report) : report_(report), sheet_(report.PageSize().toSize())
    {
        setFixedSize(sheet_.width() + 2 * gap, report.PageCount() * (sheet_.height() + gap) + gap);
    }

protected:
    void paintEvent(QPaintEvent *event) override
    {
        QPainter painter(this);
        painter.setClipRect(event->rect());
        for (int page = 0; page < report_.PageCount(); ++page) {
            const QRect sheet({gap, gap + page * (sheet_.height() + gap)}, sheet_);
            if (!sheet.adjusted(0, 0, 1, 1).intersects(event->rect())) continue;
            painter.save();
            painter.setPen(Colour::Edge);
            painter.setBrush(Colour::Surface);
            painter.drawRect(sheet);
            painter.translate(sheet.topLeft());
            report_.PaintPage(painter, page);
            painter.restore();
        }
    }

private:
    static constexpr int gap = 14;

    const FilledReport &report_;
    QSize sheet_;
};

} // namespace

ReportPreview::ReportPreview(const FilledReport &report) : TFbaseform("打印预览"), report_(report)
{
    auto *view = new QScrollArea;
    view->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    view->setWidget(new Sheets(report));

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    bar->addWidget(new QLabel("共" + QString::number(report.PageCount()) + "页"));
    bar->addStretch();
    AddButton(bar, "导出PDF(F4)", [this] { Export(); });
    AddMainButton(bar, "打印(F5)", [this] {
        if (report_.AskAndPrint()) accept();
    });
    AddCancelButton(bar, "关闭(Esc)");

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 14);
    page->setSpacing(14);
    page->addWidget(view, 1);
    page->addLayout(bar);
    view->setFocus();
    resize(QSize(900, 1200).boundedTo(screen()->availableSize() - QSize(0, 60)));
}

void ReportPreview::Export()
{
    QFileDialog choice(this, "请选择PDF文档的保存位置", {}, "PDF文档 (*.pdf)");
    choice.setAcceptMode(QFileDialog::AcceptSave);
    choice.setDefaultSuffix("pdf");
    if (choice.exec() != QDialog::Accepted) return;
    report_.SavePdf(choice.selectedFiles().first());
    ShowMessageBox("数据导出成功！");
}

bool ShowReport(const ReportData &data, ReportOutput output)
{
    try {
        const FilledReport report(ReportTemplate::Load(data.templateName), data);
        if (output == ReportOutput::Preview) ReportPreview(report).exec();
        else report.AskAndPrint();
        return true;
    } catch (const Error &error) {
        ShowMessageBox(error.Text());
        return false;
    }
}
