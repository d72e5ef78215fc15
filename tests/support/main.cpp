#include "tests/support/hands.h"
#include "ui/theme/theme.h"

#include <QFileInfo>

#include <gtest/gtest.h>

// Real windows without a screen: Qt plays one that is as large as a till's.
int main(int argc, char **argv)
{
    testing::InitGoogleTest(&argc, argv);
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" + QFileInfo(__FILE__).path().toUtf8() + "/till.json");
    QApplication application(argc, argv);
    ApplyTheme(application);
    WatchTests();
    return RUN_ALL_TESTS();
}
