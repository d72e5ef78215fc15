/*
 * Builds a read-only dialog from one row of the log, with the short fields in a panel on top and
 * the full log text in a box below. The row is read only while the constructor runs.
 */
#include "frontdesk/tools/log_record.h"

#include "ui/forms/facts_panel.h"

#include <QPlainTextEdit>

LogRecord::LogRecord(const Row &row) : TFbaseform("日志记录内容")
{
    // A plain text box shows any markup in the entry as typed, and its text can still be selected
    // and copied when read-only.
    auto *text = new QPlainTextEdit(row.Trimmed("xtrz_nr"));
    text->setReadOnly(true);
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(10);
    page->addWidget(new FactsPanel(2, {{"记录时间：", row.Trimmed("xtrz_rq")},
                                       {"日志类型：", row.Trimmed("xtrz_lx")},
                                       {"操作员：", row.Trimmed("xtrz_czy")},
                                       {"营业点：", row.Trimmed("xtrz_yyzdmc")},
                                       {"计算机名称：", row.Trimmed("xtrz_jsjmc")},
                                       {"软件名称：", row.Trimmed("xtrz_rjmc")},
                                       {"模块名称：", row.Trimmed("xtrz_mkmc")}}));
    page->addWidget(new ShownText("日志内容：", "caption"));
    // The stretch gives the log text the height that is gained when the dialog grows.
    page->addWidget(text, 1);
    auto *bar = new QHBoxLayout;
    bar->addStretch();
    AddCancelButton(bar, "关闭(Esc)");
    page->addLayout(bar);
    resize(620, 400);
}
