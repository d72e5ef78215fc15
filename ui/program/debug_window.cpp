/*
 * Shows the debug log in a small window above the others and writes it to a file at the end if
 * that is switched on. Entries go through DebugLog(), reach the handler set with OnDebugLog() and
 * are queued for the window's text field. An event filter on the whole application makes Alt+O
 * show or hide the window and Alt+P switch the saving.
 */
#include "ui/program/debug_window.h"

#include "core/clock.h"
#include "core/debug_log.h"
#include "core/moment_text.h"
#include "core/settings.h"
#include "ui/forms/boxes.h"

#include <QDir>
#include <QGroupBox>
#include <QKeyEvent>
#include <QPlainTextEdit>
#include <QSlider>
#include <QWindow>

TBaseDebug::TBaseDebug(const QString &programTitle)
    : memo_(new QPlainTextEdit), log_(std::make_unique<TDebuglog>(memo_))
{
    log_->TimeStamp = log_->Separator = false; // the entries bring their time along
    log_->LineLimit = 10000;
    memo_->setReadOnly(true);

    auto *opacity = new QSlider(Qt::Horizontal);
    opacity->setRange(50, 255);
    connect(opacity, &QSlider::valueChanged, this, [this](int value) { window_.setWindowOpacity(value / 255.0); });
    // Set after connecting, so that the window starts at 200/255, about 78 percent. The lowest
    // value, 50, still leaves about 20 percent.
    opacity->setValue(200);
    auto *group = new QGroupBox("透明度");
    (new QVBoxLayout(group))->addWidget(opacity);

    window_.setObjectName("page");
    window_.setWindowTitle("Debug");
    window_.setWindowFlags(Qt::Dialog | Qt::WindowStaysOnTopHint);
    window_.setAttribute(Qt::WA_ShowWithoutActivating); // whoever works goes on typing
    window_.setAttribute(Qt::WA_QuitOnClose, false);
    window_.resize(430, 300);
    auto *rows = new QVBoxLayout(&window_);
    rows->addWidget(memo_, 1);
    rows->addWidget(group);

    for (const QString &entry : DebugLogEntries()) log_->Log(entry);
    OnDebugLog(this, [this](const QString &entry) { // comes from any thread
        // Widgets may be touched only in the GUI thread, so the entry waits for this object's
        // event loop.
        QMetaObject::invokeMethod(
            this, [this, entry] { log_->Log(entry); }, Qt::QueuedConnection);
    });
    qApp->installEventFilter(this);

    Log("程序启动...");
    Log("程序标题(" + programTitle + ')');
    Log("程序名(" + QApplication::applicationFilePath() + ')');
}

TBaseDebug::~TBaseDebug()
{
    Log("程序结束时间(" + SecondText() + ')');
    // The handler captures this and must be gone before the object is.
    OnDebugLog(this, {});
    if (autoSave_) SaveLog("LogFile.log");
}

void TBaseDebug::Log(const QVariant &value)
{
    // A bool also converts to QString, as "true" or "false", so it has to be caught first.
    if (value.typeId() == QMetaType::Bool) DebugLog(value.toBool() ? "True" : "False");
    else if (value.canConvert<QString>()) DebugLog(value.toString());
    else DebugLog(QString("不能转换为文本：") + value.typeName());
}

void TBaseDebug::SaveLog(const QString &name) const
{
    const QString folder = ProgramFolder() + "/DebugLog/";
    QFile file(folder + Now().toString("yyyyMMddHHmmss") + name);
    const QByteArray text = DebugLogEntries().join('\n').toUtf8() + '\n';
    if (!QDir().mkpath(folder) || !file.open(QFile::WriteOnly) || file.write(text) != text.size())
        ShowMessageBox("保存Debug日志失败");
}

void TBaseDebug::SwitchAutoSave()
{
    autoSave_ = !autoSave_;
    Log("当前自动保存的状态改为： ");
    Log(autoSave_);
}

// It belongs to the window in front: only so is it above one that fills the screen.
void TBaseDebug::ShowOrHide()
{
    const QWidget *front = QApplication::activeWindow();
    if (!window_.isVisible() && front) {
        window_.winId(); // makes the handle
        window_.windowHandle()->setTransientParent(front->windowHandle());
    }
    window_.setVisible(!window_.isVisible());
}

bool TBaseDebug::eventFilter(QObject *, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return false;
    const auto *press = static_cast<QKeyEvent *>(event);
    // Alt must be the only modifier, and a key held down counts once; otherwise the window would
    // flicker.
    if (press->modifiers() != Qt::AltModifier || press->isAutoRepeat()) return false;
    if (press->key() == Qt::Key_O) ShowOrHide();
    else if (press->key() == Qt::Key_P) SwitchAutoSave();
    else return false;
    // True stops the key here, so the widget with the focus doesn't get it too.
    return true;
}
