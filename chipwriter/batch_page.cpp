#include "chipwriter/batch_page.h"

#include "chipwriter/batch_rows.h"
#include "chipwriter/card_numbers.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/popup_menu.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QProcess>
#include <QProgressBar>
#include <QRegularExpressionValidator>
#include <QSpinBox>
#include <QTreeView>

BatchPage::BatchPage(const CardDesk &desk)
    : CardPage("批量制卡", desk), batch_(prompts_, [this](const QString &status) { desk_.say(status); }),
      series_(new QWidget), rows_(new BatchRows(batch_))
{
    rows_->setParent(this);
    auto *columns = new QHBoxLayout;
    columns->setSpacing(24);
    columns->addWidget(series_);
    AddSeriesFields();
    columns->addWidget(MakeList(), 1);
    content_->addLayout(columns);

    log_ = AddButton(bar_, "导出写卡日志记录", [this] { ExportLog(); });
    progress_ = new QProgressBar;
    progress_->setObjectName("ProgressBar1");
    progress_->setFormat("%v / %m");
    bar_->addWidget(progress_, 1);
    bar_->addStretch();
    startStop_ = AddMainButton(bar_, "开始制卡", [this] { batch_.IsRunning() ? Stop() : Start(); });
    pause_ = AddButton(bar_, "暂停", [this] { Pause(); });
    QPushButton *close = AddButton(bar_, "取消(Esc)", desk_.close);
    WalkThrough({{"Edit6", prefix_},
                 {"Edit7", start_},
                 {"Edit1", suffix_},
                 {"SpinEdit1", count_},
                 {"CheckBox1", skip4_},
                 {"CheckBox2", skip7_},
                 {"N1", log_},
                 {"Button4", startStop_},
                 {"Button11", pause_},
                 {"Button10", close}});
    ShowState();

    timer_.setSingleShot(true);
    timer_.setInterval(std::chrono::seconds(1));
    connect(&timer_, &QTimer::timeout, this, [this] { ShowErrorsOf([this] { Tick(); }); });
}

QLineEdit *BatchPage::AddTextBox(QGridLayout *rows, const QString &caption, const QString &text, const QString &typed)
{
    auto *box = new CodeEdit(text);
    box->setValidator(new QRegularExpressionValidator(QRegularExpression(typed), box));
    AddRow(rows, caption, box);
    return box;
}

void BatchPage::AddSeriesFields()
{
    auto *rows = new QGridLayout(series_);
    rows->setContentsMargins(0, 0, 0, 0);
    prefix_ = AddTextBox(rows, "卡号前缀：", "NW", "[0-9A-Za-z]*");
    start_ = AddTextBox(rows, "起始卡号：", "", "[0-9]*");
    suffix_ = AddTextBox(rows, "卡号后缀：", "Z", "[0-9A-Za-z]*");
    count_ = new QSpinBox;
    count_->setRange(1, 1000000);
    count_->setButtonSymbols(QSpinBox::NoButtons);
    AddRow(rows, "制卡数量：", count_);
    skip4_ = new QCheckBox("卡号隔4跳过");
    skip7_ = new QCheckBox("卡号隔7跳过");
    auto *skips = new QHBoxLayout;
    for (QCheckBox *box : {skip4_, skip7_}) {
        box->setChecked(true);
        skips->addWidget(box);
    }
    rows->addLayout(skips, rows->rowCount(), 0, 1, 2);
    rows->setRowStretch(rows->rowCount(), 1);
}

QWidget *BatchPage::MakeList()
{
    list_ = new QTreeView;
    list_->setObjectName("ListBox1");
    list_->setModel(rows_);
    list_->setUniformRowHeights(true);
    list_->setHeaderHidden(true);
    list_->setRootIsDecorated(false);
    list_->setAlternatingRowColors(true);
    OfferMenu(*list_, [this](PopupMenu &menu) { menu.Add("导出写卡日志记录", [this] { ExportLog(); }); });
    list_->installEventFilter(this);
    empty_ = new QLabel("开始制卡后，这里列出每张卡的卡号和结果");
    empty_->setProperty("role", "caption");
    (new QVBoxLayout(list_->viewport()))->addWidget(empty_, 0, Qt::AlignCenter);
    return list_;
}

// Page Up turns the pages of a long list; elsewhere it closes the window.
bool BatchPage::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != list_ || event->type() != QEvent::ShortcutOverride) return TFbaseform::eventFilter(watched, event);
    if (static_cast<QKeyEvent *>(event)->key() == Qt::Key_PageUp) event->accept();
    return false;
}

void BatchPage::Start()
{
    const TypedKeys keys = desk_.keys.Keys();
    if (!desk_.keys.Accept(NewKeyProblem(keys))) return;
    if (start_->text().isEmpty()) {
        ShowMessageBox("请输入起始卡号！", "系统提示");
        return start_->setFocus();
    }
    CardReader *reader = desk_.reader.Reader();
    const int longest = LongestCardNumber(reader ? reader->Kind() : desk_.reader.ChosenKind());
    const QStringList numbers = GenerateCardNumbers(
        {prefix_->text(), start_->text(), suffix_->text(), count_->value(), skip4_->isChecked(), skip7_->isChecked()});
    if (numbers.isEmpty() || numbers.last().size() > longest) {
        ShowMessageBox(QString("生成的卡号长度将超过%1位！").arg(longest), "系统提示");
        return start_->setFocus();
    }
    if (!desk_.reader.ReaderOrRefuse() || !desk_.keys.Accept(KeyChangeProblem(keys, reader->Kind()))) return;

    batch_.Start(numbers, keys);
    rows_->ShowAll();
    progress_->setMaximum(batch_.Count());
    pause_->setText("暂停");
    ShowState();
    timer_.start();
}

void BatchPage::Stop()
{
    timer_.stop();
    batch_.Stop();
    ShowState();
}

void BatchPage::Pause()
{
    const bool pauses = pause_->text() == "暂停";
    pause_->setText(pauses ? "继续" : "暂停");
    if (!pauses) return timer_.start();
    timer_.stop();
    desk_.say("批量制卡暂停中......");
}

void BatchPage::Tick()
{
    const QWidget *open = QApplication::activeModalWidget();
    if (!open || open == window()) { // nobody puts a card on while he reads a question
        const int row = batch_.Position();
        batch_.Tick(*desk_.reader.Reader());
        if (batch_.Position() > row) {
            rows_->ShowChange(row);
            list_->setCurrentIndex(rows_->index(row));
        }
        ShowState();
    }
    if (batch_.IsRunning()) timer_.start();
}

// While cards are written, reader, keys and series stay as they are.
void BatchPage::ShowState()
{
    const bool running = batch_.IsRunning();
    startStop_->setText(running ? "停止" : "开始制卡");
    pause_->setEnabled(running);
    if (!running) pause_->setText("暂停");
    log_->setEnabled(batch_.Count() > 0);
    empty_->setVisible(batch_.Count() == 0);
    progress_->setVisible(running);
    progress_->setValue(batch_.Position());
    for (QWidget *fixed : std::initializer_list<QWidget *>{series_, &desk_.reader, &desk_.keys})
        fixed->setDisabled(running);
}

void BatchPage::ExportLog()
{
    const QString file = batch_.ExportLog();
    if (!QProcess::startDetached("mousepad", {"--encoding=GBK", file})) ShowMessageBox("写卡日志已保存到：" + file);
}
