#pragma once

#include "frontdesk/tfmain.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

// The front desk's main window, by default on the demonstration restaurant; in a window and not on the whole screen.
class FrontDeskTest : public DataModuleTest {
protected:
    explicit FrontDeskTest(TestDatabase::Contents contents = TestDatabase::Demonstration)
        : DataModuleTest(contents, &boxes_)
    {
        dm.system.WriteNumber("viewstyle", "MainBorder", 2);
    }

    TFmain &Main()
    {
        if (!main_) {
            main_ = std::make_unique<TFmain>(dm);
            main_->Open();
            main_->showNormal();
            main_->resize(1366, 768);
        }
        return *main_;
    }

private:
    BoxPrompts boxes_;
    std::unique_ptr<TFmain> main_;
};
