/*
 * Starts a front desk program and runs it until the application ends. A second start only tells
 * the first one and returns 0; the first then brings its windows forward. The first goes on
 * through log, theme, database connection and login to the main window, and each step that the
 * operator gives up ends the start.
 */
#include "screens/front/front_program.h"

#include "core/presence.h"
#include "core/single_instance.h"
#include "screens/front/front_window.h"
#include "screens/staff/shift_watch.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/program/debug_window.h"
#include "ui/program/log_keeper.h"
#include "ui/program/program_start.h"
#include "ui/theme/theme.h"
#include "ui/touch/touch_screen.h"

#include <QApplication>

namespace {

// Whoever starts it again doesn't see that it runs.
void ComeToFront()
{
    QWidgetList windows = QApplication::topLevelWidgets();
    if (QWidget *modal = QApplication::activeModalWidget()) windows << modal; // last, above the others
    for (QWidget *window : windows) {
        if (!window->isVisible()) continue;
        // Takes away only the minimized state, so a maximized window stays maximized.
        window->setWindowState(window->windowState() & ~Qt::WindowMinimized);
        window->raise();
        window->activateWindow();
    }
}

} // namespace

int FrontProgram::Run(int argc, char **argv) const
{
    QApplication application(argc, argv);
    application.setApplicationName(file);
    SingleInstance instance(file);
    if (!instance.IsFirst()) {
        SingleInstance::Tell(file);
        return 0;
    }
    const LogKeeper log;
    instance.Hear([](const QStringList &) { ComeToFront(); });
    if (isForFingers) GrowWithScreen();
    ApplyTheme(application);
    std::optional<TouchScreen> fingers;
    if (isForFingers) fingers.emplace(); // the connection too may have to be typed with them

    const TBaseDebug debug(name);
    BoxPrompts prompts;
    const auto dm = ConnectDataModule(prompts);
    if (!dm) return 0;

    const WorkingAs front(profile);
    int result = 0;
    // Window and shift watch are locals in here, so they are gone before `dm`, which the window
    // refers to. Without a login the result stays 0.
    ShowErrorsOf([&] { // without its tables, a database ends the start
        if (!logIn()) return;
        const ShiftWatch shift(frontDeskModule);
        const auto window = makeWindow(*dm);
        window->Open();
        result = application.exec();
    });
    return result;
}
