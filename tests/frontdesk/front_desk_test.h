#pragma once

#include "frontdesk/tfmain.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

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
    // As from the map, on a table with guests.
    void RunAt(const QString &table, TableCommand command)
    {
        RunCommand([&] {
            Main().Commands().Run(command, {.code = Value("select ctxx_bh from c_ctxx where ctxx_mc = $1", table),
                                            .displayName = table,
                                            .bill = Value("select bkkd_bh from c_bkkd where bkkd_zctmc = $1", table),
                                            .state = TableState::Occupied});
        });
    }

private:
    BoxPrompts boxes_;
    std::unique_ptr<TFmain> main_;
};
