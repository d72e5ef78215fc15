#pragma once

#include "core/poller.h"
#include "rules/staff/operator_rights.h"

#include <QTimer>

// In a program without a table map, whose polls do it elsewhere: an operator who is stopped, or loses a right, loses it
// here too.
class RightsWatch {
public:
    explicit RightsWatch(tdm &dm, std::chrono::milliseconds interval = std::chrono::seconds(5));

private:
    RightsInForce rights_;
    Poller poller_;
    QTimer timer_;
};
