#pragma once

#include <QWidget>

#include <functional>

// What stands in the way of saving, and the field to put it right.
struct Refusal {
    QString text; // empty: the operator has been told already
    QWidget *field;
    std::function<void()> otherwise = {}; // done for whoever says yes to the text, which is a question then
};
