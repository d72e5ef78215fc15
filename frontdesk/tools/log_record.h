#pragma once

#include "core/database.h"
#include "ui/forms/tfbaseform.h"

// One row of the system log in full.
class LogRecord : public TFbaseform {
public:
    explicit LogRecord(const Row &row);

protected:
    void mousePressEvent(QMouseEvent *) override { reject(); }
};
