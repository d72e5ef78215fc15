/*
 * Runs a Preparation on a thread of its own and shows its steps and outcome. Begin, called by the
 * constructor and by the retry button, resets the widgets and starts the thread; steps and outcome
 * are posted back to the window's thread. ShowReady then calls onReady, while ShowProblem offers
 * the retry.
 */
#include "dbrelay/preparation_window.h"

#include "core/debug_log.h"
#include "core/error.h"
#include "dbrelay/preparation.h"
#include "ui/forms/shown_text.h"

PreparationWindow::PreparationWindow() : TFbaseform("数据服务程序")
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 20, 24, 20);
    page->setSpacing(14);

    title_ = new QLabel;
    title_->setProperty("role", "title");
    page->addWidget(title_);
    text_ = new ShownText;
    text_->setWordWrap(true);
    text_->setMinimumSize(420, 48);
    text_->setAlignment(Qt::AlignTop);
    page->addWidget(text_, 1);
    progress_ = new QProgressBar;
    // An empty range makes the bar show activity without a percentage.
    progress_->setRange(0, 0);
    progress_->setTextVisible(false);
    page->addWidget(progress_);

    QHBoxLayout *buttons = AddButtonRow(page);
    again_ = AddMainButton(buttons, "重试(F5)", [this] { Begin(); });
    AddCancelButton(buttons, "关闭(Esc)");

    progressDelay_.setSingleShot(true);
    connect(&progressDelay_, &QTimer::timeout, progress_, &QWidget::show);
    Begin();
}

// Destroying a QThread that still runs is fatal, and its task uses this window.
PreparationWindow::~PreparationWindow() { work_->wait(); }

void PreparationWindow::Begin()
{
    title_->setText("正在准备数据库");
    text_->clear();
    again_->hide();
    progress_->hide();
    progressDelay_.start(std::chrono::seconds(2));

    // Widgets may be touched only in the window's thread, so the calls are queued there. They
    // capture by value, as the worker's locals may be gone by then.
    const auto inWindow = [this](auto show) { QMetaObject::invokeMethod(this, show); };
    // The outcome is posted before the thread has quite ended, so a quick retry may find it still
    // running.
    if (work_) work_->wait();
    work_.reset(QThread::create([this, inWindow] {
        Preparation preparation([=, this](const QString &step) { inWindow([=, this] { text_->setText(step); }); });
        try {
            const QString toDo = preparation.Run(false);
            inWindow([=, this] { ShowReady(toDo); });
        } catch (const std::exception &error) {
            const QString problem = QString::fromUtf8(error.what());
            DebugLog(problem);
            inWindow([=, this] { ShowProblem(problem); });
        }
    }));
    work_->start();
}

void PreparationWindow::ShowOutcome(const QString &title, const QString &text)
{
    // A run that ends within the two seconds would otherwise get its bar after the outcome.
    progressDelay_.stop();
    progress_->hide();
    title_->setText(title);
    text_->setText(text);
}

void PreparationWindow::ShowReady(const QString &toDo)
{
    ShowOutcome("数据库已就绪", toDo.isEmpty() ? "现在可以登录系统，此窗口会自动关闭。" : toDo);
    // When something is left to do, the window stays until it is closed by hand. onReady is called
    // in both cases.
    if (toDo.isEmpty()) QTimer::singleShot(std::chrono::seconds(6), this, &QDialog::accept);
    if (onReady) onReady();
}

void PreparationWindow::ShowProblem(const QString &problem)
{
    ShowOutcome("数据库没有准备好", problem);
    again_->show();
}
