/*
 * Carries a worksheet import from the chosen file to the report. The derived class builds the
 * first page with AddStep, AddFileChoice and AddColumnChoice; Open then reads a sheet into sheet_
 * and fills the column lists from its headings. Start calls the derived CheckColumns and Import,
 * and turns to the second page with the lines that Import returned. AddFileChoice must run before
 * Open, which writes to path_, and a column list added after Open stays disabled until the next
 * file.
 */
#include "stockroom/common/import_dialog.h"

#include "rules/stock/sheet_imports.h"
#include "ui/forms/file_choice.h"
#include "ui/forms/hourglass.h"

#include <QGroupBox>
#include <QStackedLayout>

namespace stockroom {

ImportDialog::ImportDialog(const Texts &texts, int mostColumns)
    : StockForm(texts.title), texts_(texts), mostColumns_(mostColumns), pages_(new QStackedLayout(this)),
      steps_(new QVBoxLayout), report_(new QPlainTextEdit)
{
    auto *first = new QWidget;
    auto *layout = new QVBoxLayout(first);
    layout->setContentsMargins(24, 18, 24, 20);
    layout->setSpacing(14);
    layout->addLayout(steps_);
    layout->addStretch();
    auto *buttons = new QHBoxLayout;
    layout->addLayout(buttons);
    buttons->addStretch();
    AddMainCommand(buttons, {.caption = texts.start, .run = [this] { Start(); }});
    AddCancelButton(buttons, texts.leave);

    pages_->addWidget(first);
    pages_->addWidget(MakeReportPage());
    setMinimumWidth(560);
}

QWidget *ImportDialog::MakeReportPage()
{
    auto *page = new QWidget;
    auto *layout = new QVBoxLayout(page);
    layout->setContentsMargins(24, 18, 24, 20);
    layout->addWidget(new ShownText(texts_.report, "header"));
    layout->addWidget(report_, 1);
    report_->setReadOnly(true);
    report_->setObjectName("导入信息");
    auto *buttons = new QHBoxLayout;
    layout->addLayout(buttons);
    buttons->addStretch();
    // Start focuses the whole page, and the proxy hands that focus on to this button.
    page->setFocusProxy(AddCancelButton(buttons, texts_.afterwards));
    return page;
}

QGridLayout *ImportDialog::AddStep(const QString &heading)
{
    auto *group = new QGroupBox(heading);
    steps_->addWidget(group);
    auto *rows = new QGridLayout(group);
    rows->setColumnStretch(1, 1);
    return rows;
}

void ImportDialog::AddFileChoice(QGridLayout *rows, const QString &caption)
{
    path_ = new TextEdit;
    path_->setReadOnly(true);
    AddCommand(AddRow(rows, caption, path_), {"浏览", "folder", [this] { Browse(); }})->setFocus();
}

ChoiceEdit *ImportDialog::AddColumnChoice(QGridLayout *rows, const QString &caption, const QString &heading, Need need)
{
    auto *list = new ChoiceEdit({});
    list->setEnabled(false);
    AddRow(rows, caption, list);
    choices_.push_back({list, heading, need});
    return list;
}

int ImportDialog::ColumnIn(const ChoiceEdit *choice)
{
    // The options carry column numbers from 0 as text, so "2" gives the third heading. An empty
    // value gives noColumn, the same number that "无" carries, so callers have one case to test.
    return choice->Value().isEmpty() ? noColumn : choice->Value().toInt();
}

void ImportDialog::Browse()
{
    const QString path = ChooseFile(windowTitle(), "*.xls;*.xlsx (*.xls *.xlsx *.XLS *.XLSX)");
    if (!path.isEmpty()) Open(path);
}

void ImportDialog::Open(const QString &path)
{
    try {
        // Read before the path and the lists are touched: when this throws, the former sheet and
        // its choices stand together.
        sheet_ = SheetReader::Aside(path);
    } catch (const Error &error) {
        throw Error(texts_.unreadable + error.Text());
    }
    path_->SetValue(path);
    const QStringList headings = sheet_->Captions(mostColumns_);
    for (const ColumnChoice &choice : choices_) {
        std::vector<Option> options;
        if (choice.need == Need::Optional) options.push_back({QString::number(noColumn), "无"});
        for (int column = 0; column < headings.size(); ++column)
            options.push_back({QString::number(column), headings[column]});
        choice.list->SetOptions(options);
        // With the headings 编号, 名称, 单价, a choice for 单价 starts at "2"; of two equal headings the
        // first is taken. Without a match the value is noColumn, for which only an optional list
        // has an option.
        choice.list->SetValue(
            QString::number(headings.contains(choice.heading) ? headings.indexOf(choice.heading) : noColumn));
        choice.list->setEnabled(true);
    }
}

void ImportDialog::Start()
{
    CheckColumns(); // none is chosen before a file is open
    const Hourglass busy;
    // CheckColumns returns nothing, so it has to throw to stop the import. The page turns only
    // after Import has returned, so an error leaves the first page as it was filled in.
    report_->setPlainText(Import(sheet_.value()).join('\n'));
    report_->moveCursor(QTextCursor::End);
    pages_->setCurrentIndex(1);
    pages_->currentWidget()->setFocus();
}

} // namespace stockroom
