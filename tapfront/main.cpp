#include "core/single_instance.h"
#include "core/tdm.h"
#include "rules/front_profile.h"
#include "tapfront/shell/tflogin.h"
#include "tapfront/shell/tfmain.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/program/debug_window.h"
#include "ui/program/program_start.h"
#include "ui/theme/theme.h"
#include "ui/touch/touch_screen.h"

#include <QApplication>

static int Run(int argc, char **argv)
{
    QApplication application(argc, argv);
    application.setApplicationName("tapfront");
    const SingleInstance instance("tapfront");
    if (!instance.IsFirst()) return 0;

    GrowWithScreen();
    ApplyTheme(application);
    const TBaseDebug debug("餐饮触摸屏");
    BoxPrompts prompts;
    const auto dm = ConnectDataModule(prompts);
    const TouchScreen fingers;
    const WorkingAs front(touchFront);
    int result = 0;
    ShowErrorsOf([&] { // without its tables, a database ends the start
        if (!dm || tapfront::tflogin(tapfront::tflogin::Start).exec() != QDialog::Accepted) return;
        tapfront::TFmain window(*dm);
        window.Open();
        result = application.exec();
    });
    return result;
}

int main(int argc, char **argv) { return RunProgram(argc, argv, Run); }
