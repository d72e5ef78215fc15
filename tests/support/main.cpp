#include "tests/support/hands.h"
#include "ui/theme/theme.h"

#include <gtest/gtest.h>

// Real windows without a screen.
int main(int argc, char **argv)
{
    testing::InitGoogleTest(&argc, argv);
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    ApplyTheme(application);
    WatchTests();
    return RUN_ALL_TESTS();
}
