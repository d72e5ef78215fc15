#include "ui/forms/commands.h"

#include "core/database.h"
#include "core/debug_log.h"
#include "ui/forms/boxes.h"
#include "ui/forms/in_use.h"

#include <QAction>
#include <QPointer>
#include <QShortcut>

namespace {

// The modal window (null: none) in which each running command was started, the innermost one last.
std::vector<const QWidget *> running;
std::function<bool(const QString &)> remedyFor;

struct Running {
    Running()
    {
        running.push_back(QApplication::activeModalWidget());
        if (window) window->setCursor(Qt::WaitCursor); // not of the dialogs that it opens
    }
    ~Running()
    {
        running.pop_back();
        if (window) window->unsetCursor();
    }

    const QPointer<QWidget> window = QApplication::activeWindow();
};

// Runs the action; what went wrong, in words.
QString FailureOf(const std::function<void()> &action)
{
    try {
        action();
    } catch (const Error &error) {
        return error.Text();
    } catch (const std::exception &error) {
        DebugLog(error.what());
        qWarning("%s", error.what());
        return "程序内部出错，刚才的操作没有完成。<br>请核对后重新操作！";
    }
    return {};
}

void Tell(const QString &failure)
{
    if (!failure.isEmpty() && !(remedyFor && remedyFor(failure))) ShowMessageBox(failure);
}

QShortcut *MakeShortcut(const QKeySequence &key, QWidget *owner)
{
    auto *shortcut = new QShortcut(key, owner);
    shortcut->setAutoRepeat(false);
    return shortcut;
}

} // namespace

bool IsCommandRunning()
{
    const QWidget *modal = QApplication::activeModalWidget(); // a dialog that a command opened takes presses again
    return !running.empty() && (!modal || std::find(running.begin(), running.end(), modal) != running.end());
}

void RunCommand(const std::function<void()> &action)
{
    if (IsCommandRunning()) return;
    const InUse pressed;
    QString failure;
    {
        const Running mark;
        failure = FailureOf(action);
        QApplication::processEvents(); // impatient presses waited in the queue: they end here
    }
    Tell(failure);
}

void ShowErrorsOf(const std::function<void()> &action)
{
    const InUse pressed;
    Tell(FailureOf(action));
}

void RemedyErrorsWith(std::function<bool(const QString &text)> remedy) { remedyFor = std::move(remedy); }

void OnClick(QAbstractButton *button, std::function<void()> action)
{
    InUse::WatchPresses();
    QObject::connect(button, &QAbstractButton::clicked, [action = std::move(action)] { RunCommand(action); });
}

void OnCommand(QAction *entry, std::function<void()> action)
{
    InUse::WatchPresses();
    QObject::connect(entry, &QAction::triggered, [action = std::move(action)] { RunCommand(action); });
}

void OnKey(QWidget *window, const QKeySequence &key, std::function<void()> action)
{
    QObject::connect(MakeShortcut(key, window), &QShortcut::activated,
                     [action = std::move(action)] { RunCommand(action); });
}

void PressWith(const QKeySequence &key, QAbstractButton *button)
{
    QObject::connect(MakeShortcut(key, button), &QShortcut::activated, button, &QAbstractButton::click);
}
