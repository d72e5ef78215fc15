#pragma once

#include "ui/tfbaseform.h"

// The last question before a bill is settled.
class TFsettlement_info : public TFbaseform {
public:
    explicit TFsettlement_info(const QString &number);

protected:
    void keyPressEvent(QKeyEvent *event) override;
};
