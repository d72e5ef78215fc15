#pragma once

#include "ui/lists/report_screen.h"

// The messages that have left the house. The list is empty until the first search.
class TF_SMS_jl : public ReportScreen {
public:
    enum OpenedFrom { FrontDesk, SmsWindow }; // each has its title and its quick ranges
    explicit TF_SMS_jl(Database &db, OpenedFrom from = FrontDesk);
};
