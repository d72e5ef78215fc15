#include "screens/members/tf_m_inputmerber_new.h"

#include "core/tdm.h"
#include "ui/forms/boxes.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/file_choice.h"
#include "ui/forms/hourglass.h"

#include <QGridLayout>
#include <QProgressBar>
#include <QStackedWidget>

TF_M_InputMerber_New::TF_M_InputMerber_New(const MemberVariant &variant)
    : TFbaseform("导入会员信息"), variant_(variant), pages_(new QStackedWidget)
{
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(24, 18, 24, 20);
    all->setSpacing(18);
    all->addWidget(pages_, 1);
    pages_->addWidget(MakeColumnsPage());
    pages_->addWidget(MakeResultsPage());

    auto *buttons = new QHBoxLayout;
    buttons->addStretch();
    start_ = AddMainButton(buttons, "开始导入", [this] { Import(); });
    AddCancelButton(buttons, "退出(Esc)");
    all->addLayout(buttons);
}

QWidget *TF_M_InputMerber_New::MakeColumnsPage()
{
    auto *page = new QWidget;
    auto *all = new QVBoxLayout(page);
    all->setContentsMargins(0, 0, 0, 0);
    all->setSpacing(14);
    all->addWidget(new ShownText("Excel文件的第一行是列标题。请选择各项会员信息对应的列，会员卡号必选。", "caption"));
    auto *file = new QGridLayout;
    all->addLayout(file);
    AddButton(AddRow(file, "选择导入文件：", path_ = new QLineEdit), "浏览…", [this] {
        const QString path = ChooseFile("选择导入文件", "电子表格文档 (*.xls *.xlsx)");
        if (!path.isEmpty()) Open(path);
    });
    path_->setReadOnly(true);

    constexpr int inColumn = 6;
    auto *sides = new QHBoxLayout;
    sides->setSpacing(24);
    all->addLayout(sides);
    QGridLayout *rows = nullptr;
    for (const QString &caption : MemberImport::Captions()) {
        if (columns_.size() % inColumn == 0) {
            sides->addLayout(rows = new QGridLayout, 1);
            rows->setSpacing(8);
            rows->setColumnMinimumWidth(1, 150);
        }
        columns_.push_back(new ChoiceEdit({}));
        columns_.back()->setEnabled(false);
        AddRow(rows, caption + "：", columns_.back());
    }
    all->addStretch();
    return page;
}

QWidget *TF_M_InputMerber_New::MakeResultsPage()
{
    auto *page = new QWidget;
    auto *all = new QVBoxLayout(page);
    all->setContentsMargins(0, 0, 0, 0);
    all->addWidget(results_ = new QPlainTextEdit, 1);
    all->addWidget(progress_ = new QProgressBar);
    results_->setReadOnly(true);
    return page;
}

void TF_M_InputMerber_New::Open(const QString &path)
{
    try {
        sheet_ = SheetReader::Aside(path);
    } catch (const Error &error) {
        throw Error("打开EXCEL文件失败,错误信息:" + error.Text());
    }
    path_->setText(path);
    const QStringList captions = sheet_->Captions();
    const MemberImport::Columns recognised = MemberImport::Recognised(captions);
    for (size_t field = 0; field < columns_.size(); ++field) {
        ChoiceEdit &choice = *columns_[field];
        choice.clear();
        choice.addItems(QStringList("无") + captions);
        choice.setCurrentIndex(recognised[qsizetype(field)] + 1);
        choice.setEnabled(true);
    }
}

void TF_M_InputMerber_New::Import()
{
    MemberImport::Columns columns;
    for (const ChoiceEdit *choice : columns_) columns << std::max(0, choice->currentIndex()) - 1;
    if (columns[MemberImport::Card] < 0) {
        ShowMessageBox("请选会员编号对应字段！");
        return columns_[MemberImport::Card]->setFocus();
    }
    // A card that is stored can't be imported once more.
    const QStringList leftOut = MemberImport::LeftOut(*sheet_, columns);
    if (!leftOut.isEmpty() && ShowUnlikelyBox("这些列没有选择，不会导入：" + leftOut.join("、") +
                                              "。<br>仍然开始导入吗？") != BoxAnswer::Confirmed)
        return;

    const Hourglass busy;
    MemberImport import(DM().db, variant_, *sheet_, columns);
    pages_->setCurrentIndex(1);
    start_->setEnabled(false);
    start_->hide();
    progress_->setRange(0, std::max(1, sheet_->RowCount()));
    while (!import.IsDone()) {
        if (const QStringList lines = import.ImportSome(); !lines.isEmpty())
            results_->appendPlainText(lines.join('\n'));
        progress_->setValue(import.RowsDone());
        QApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    }
    progress_->setValue(progress_->maximum());
    results_->appendPlainText(import.Summary());
    results_->moveCursor(QTextCursor::End);
}
