#pragma once

#include "core/tdm.h"
#include "ui/forms/tfbaseform.h"

class ReportScreen;

// What guests leave with the house: their belongings for a visit, goods for longer.
class TFgoodssave : public TFbaseform {
public:
    explicit TFgoodssave(tdm &dm);

private:
    void Fill(QWidget &tab, ReportScreen *page);
};
