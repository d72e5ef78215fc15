#pragma once

#include "ui/lists/report_screen.h"

class tdm;

// The system log: who did what, and when.
class tfview_log : public ReportScreen {
public:
    explicit tfview_log(tdm &dm);

private:
    void ShowRecord();
    void Clear();

    tdm &dm_;
};

void ShowSystemLog();
