#pragma once

#include "ui/forms/tfbaseform.h"

class QCheckBox;
class Settlement;
class tdm;

// The last question before a bill is settled, and whether it is printed then.
class TFsettlement_info : public TFbaseform {
public:
    TFsettlement_info(tdm &dm, const Settlement &settlement);

    bool PrintsBill() const;

protected:
    void showEvent(QShowEvent *event) override;

private:
    QCheckBox *MakeTick(tdm &dm) const;

    QCheckBox *prints_ = nullptr; // where bills are printed at all
};
