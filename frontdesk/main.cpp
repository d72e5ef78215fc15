#include "core/single_instance.h"
#include "core/tdm.h"
#include "frontdesk/tflogin.h"
#include "frontdesk/tfmain.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/program/debug_window.h"
#include "ui/program/program_start.h"
#include "ui/theme/theme.h"

#include <QApplication>

static int Run(int argc, char **argv)
{
    QApplication application(argc, argv);
    application.setApplicationName("frontdesk");
    const SingleInstance instance("frontdesk");
    if (!instance.IsFirst()) return 0;

    ApplyTheme(application);
    const TBaseDebug debug("餐饮前台营业");
    BoxPrompts prompts;
    const auto dm = ConnectDataModule(prompts);
    int result = 0;
    ShowErrorsOf([&] { // without its tables, a database ends the start
        if (!dm || tflogin(Login::Occasion::Start).exec() != QDialog::Accepted) return;
        TFmain window(*dm);
        window.Open();
        result = application.exec();
    });
    return result;
}

int main(int argc, char **argv) { return RunProgram(argc, argv, Run); }
