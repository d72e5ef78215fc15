#pragma once

#include <QString>

// An operator may hand over at one station while a window of another one is open under his name. Nothing more is saved
// there for him: the first try asks who goes on working. What was typed stays in its window.
class ShiftWatch {
public:
    explicit ShiftWatch(const QString &module);
    ~ShiftWatch();
    ShiftWatch(const ShiftWatch &) = delete;
};
