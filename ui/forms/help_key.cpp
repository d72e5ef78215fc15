/*
 * Catches F1 for the whole application and starts the guide program with the titles of what has
 * the focus as its arguments. They run from the innermost part to the outermost window, with the
 * application's name last. The filter is set up once by Watch(), which needs an existing
 * QApplication.
 */
#include "ui/forms/help_key.h"

#include "core/settings.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

#include <QApplication>
#include <QDir>
#include <QKeyEvent>
#include <QProcess>
#include <QTabWidget>
#include <QWindow>

namespace {

// dbwarden stands in a folder of its own below the others.
QString SuiteFolder()
{
    const QDir own(ProgramFolder());
    // A program whose own folder holds no "guide" looks for it one folder up.
    return own.exists("guide") ? own.path() : own.filePath("..");
}

QWidget *WindowBelow(const QWidget &window)
{
    // A window without a parent widget may still stand in front of another one; only its native
    // window knows that. Without either, the walk in WindowsInFront ends.
    const QWindow *below = window.windowHandle() ? window.windowHandle()->transientParent() : nullptr;
    return below ? QWidget::find(below->winId()) : nullptr;
}

// The titles of what has the focus, from the inside out, and the program's name.
QStringList WindowsInFront()
{
    QStringList titles;
    const auto add = [&](const QString &title) {
        if (!title.trimmed().isEmpty()) titles << title.trimmed();
    };
    QWidget *part = QApplication::focusWidget() ? QApplication::focusWidget() : QApplication::activeWindow();
    while (part) {
        // A tab widget adds the title of its open page before its own window title, so the more
        // exact title comes first.
        if (const auto *tabs = qobject_cast<QTabWidget *>(part)) add(tabs->tabText(tabs->currentIndex()));
        add(part->windowTitle());
        part = part->parentWidget() ? part->parentWidget() : WindowBelow(*part);
    }
    return titles << QApplication::applicationName();
}

} // namespace

void OpenHelpBook()
{
    const QString folder = SuiteFolder();
    // The same message appears when the book is missing and when the guide can't be started.
    if (!QFile::exists(folder + "/book.chm") || !QProcess::startDetached(folder + "/guide", WindowsInFront(), folder))
        ShowMessageBox("[软件使用指南]文件不存在，此处无法打开！");
}

void HelpKey::Watch()
{
    static auto *theOne = new HelpKey; // belongs to the application
    Q_UNUSED(theOne)
}

HelpKey::HelpKey() : QObject(qApp) { qApp->installEventFilter(this); }

bool HelpKey::eventFilter(QObject *, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return false;
    const auto *press = static_cast<QKeyEvent *>(event);
    // F1 together with any modifier is passed on. Repeats of a held key are swallowed below
    // without opening the book again.
    if (press->key() != Qt::Key_F1 || press->modifiers()) return false;
    if (!press->isAutoRepeat()) RunCommand(OpenHelpBook);
    return true;
}
