#pragma once

#include "ui/forms/tfbaseform.h"

class RangeEdit;
struct HubEntry;
struct HubGroup;

// The board of all business reports. Each opens on the whole days of the range at the top.
class tfsummary : public TFbaseform {
public:
    tfsummary();

private:
    QWidget *MakeGroup(const HubGroup &group);
    QWidget *MakeCard(const HubEntry &entry);

    RangeEdit *range_;
};

void ShowBusinessQuery();
