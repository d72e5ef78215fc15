#include "chipwriter/tfbatwritecard.h"
#include "ui/program/log_keeper.h"
#include "ui/theme/theme.h"

#include <QApplication>

int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    application.setApplicationName("chipwriter");
    const LogKeeper log;
    ApplyTheme(application);
    TFBatWriteCard window;
    window.show();
    return application.exec();
}
