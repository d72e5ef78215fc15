/*
 * Runs the help book as a single process. A second start hands its window titles to the first and
 * ends; the first shows the page about them, both at its own start and whenever it hears from
 * another.
 */
#include "core/error.h"
#include "core/settings.h"
#include "core/single_instance.h"
#include "guide/guide_window.h"
#include "ui/forms/boxes.h"
#include "ui/program/log_keeper.h"
#include "ui/theme/theme.h"
#include "ui/touch/touch_screen.h"

#include <QApplication>

// Shows the help book. Its arguments are the titles of the windows that somebody wants to read about, the front one
// first.
int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    application.setApplicationName("guide");
    const QStringList windows = application.arguments().mid(1);
    SingleInstance instance("guide");
    if (!instance.IsFirst()) {
        SingleInstance::Tell("guide", windows);
        return 0;
    }

    const LogKeeper log;
    // This argument switches to touch use, besides naming a window to look up.
    const bool isForFingers = windows.contains("tapfront");
    if (isForFingers) GrowWithScreen();
    ApplyTheme(application);
    std::optional<TouchScreen> fingers;
    if (isForFingers) fingers.emplace();
    try {
        const Book book(ProgramFolder() + "/book.chm");
        GuideWindow window(book);
        const auto show = [&](const QStringList &about) {
            window.ShowAbout(about);
            // Clears only the minimized flag, so a maximized window stays so.
            window.setWindowState(window.windowState() & ~Qt::WindowMinimized);
            window.show();
            window.raise();
            window.activateWindow();
        };
        // The handler refers to window, which lives until exec returns.
        instance.Hear(show);
        show(windows);
        return application.exec();
    } catch (const Error &error) {
        ShowMessageBox(error.Text());
        return 1;
    }
}
