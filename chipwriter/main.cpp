#include "chipwriter/tfbatwritecard.h"
#include "ui/theme/theme.h"

#include <QApplication>

int main(int argc, char **argv)
{
    QApplication application(argc, argv);
    application.setApplicationName("chipwriter");
    ApplyTheme(application);
    TFBatWriteCard window;
    window.show();
    return application.exec();
}
