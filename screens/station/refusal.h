#pragma once

#include <QWidget>

// What stands in the way of saving, and the field to put it right.
struct Refusal {
    QString text; // empty: the operator has been told already
    QWidget *field;
};
