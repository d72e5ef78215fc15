/*
 * Starts the window that runs the engine, or, when a dbwarden is already there, tells that one and
 * ends. Leaving goes through the application's exit: exec returns, and the window's destruction
 * then stops the engine.
 */
#include "core/single_instance.h"
#include "dbwarden/end_signals.h"
#include "dbwarden/service_window.h"
#include "ui/program/log_keeper.h"
#include "ui/theme/theme.h"

#include <QApplication>

int main(int argc, char **argv)
{
    // The engine must come up on a computer without a screen too.
    if (!qEnvironmentVariableIsSet("DISPLAY") && !qEnvironmentVariableIsSet("WAYLAND_DISPLAY") &&
        !qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    application.setApplicationName("dbwarden");
    application.setQuitOnLastWindowClosed(false);
    SingleInstance instance("dbwarden");
    if (!instance.IsFirst()) {
        SingleInstance::Tell("dbwarden");
        return 0;
    }

    const LogKeeper log;
    ApplyTheme(application);
    // Set up before the engine starts, so that an early signal waits in the pipe.
    OnEndSignal([] { qApp->exit(0); });
    TForm1 window;
    window.Open();
    instance.Hear([&](const QStringList &words) { window.Answer(words); });
    return application.exec();
}
