#pragma once

#include "core/system_log.h"

// What the two front desks do differently. As it stands here, it is the one with a keyboard.
struct FrontProfile {
    // In the system log both are frontDeskLogModule, but for what is done to an order.
    QString orderLogModule = frontDeskLogModule;
    QString shortPaymentText = "宾客[支付总金额少于应收总金额]。请检查！";
    bool groupOpeningNeedsTable = false;
    bool orderAfterRegistrationChange = false;
    bool mergeListsBuiltInTables = false;
    bool tableCodeOnBill = false;
    bool typesTablesInCapitals = true;   // the name of the table that guests change to
    QString printerSetup = "“前台设置”"; // what to press to choose a printer
};

inline const FrontProfile desktopFront;

inline const FrontProfile touchFront{
    .orderLogModule = "触摸屏系统",
    .shortPaymentText = "宾客支付总金额少于应收总金额。请检查！",
    .groupOpeningNeedsTable = true,
    .orderAfterRegistrationChange = true,
    .mergeListsBuiltInTables = true,
    .tableCodeOnBill = true,
    .typesTablesInCapitals = false,
    .printerSetup = "“其它操作”→“系统功能设置”",
};

const FrontProfile &ThisFront(); // the desktop one, unless the program has said otherwise

// A program is one of the front desks from its start to its end.
class WorkingAs {
public:
    explicit WorkingAs(const FrontProfile &profile);
    ~WorkingAs();
    WorkingAs(const WorkingAs &) = delete;
    WorkingAs &operator=(const WorkingAs &) = delete;

private:
    const FrontProfile *before_;
};
