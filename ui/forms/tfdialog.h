#pragma once

#include "ui/forms/boxes.h"
#include "ui/forms/tfbaseform.h"

// The message box. Its result is a BoxAnswer; closing it cancels.
class TFdialog : public TFbaseform {
public:
    TFdialog(BoxKind kind, const QString &text, const QString &caption);
    void reject() override { done(int(BoxAnswer::Cancelled)); }

    static inline bool confirmsWithLetters = false; // "确认(&O)" and "取消(&C)", as outside the front desks

protected:
    void showEvent(QShowEvent *event) override;

private:
    const bool isQuestion_;
};
