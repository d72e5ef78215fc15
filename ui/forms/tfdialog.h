#pragma once

#include "ui/forms/boxes.h"
#include "ui/forms/tfbaseform.h"

// The message box. Its results: 1 confirmed or yes, 7 no, 2 cancelled or closed.
class TFdialog : public TFbaseform {
public:
    TFdialog(BoxKind kind, const QString &text, const QString &caption);
    void reject() override { done(2); }

    static inline bool confirmsWithLetters = false; // "确认(&O)" and "取消(&C)", as outside the front desks
};
