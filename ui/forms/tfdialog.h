#pragma once

#include "ui/forms/boxes.h"
#include "ui/forms/tfbaseform.h"

// The message box. Its result is a BoxAnswer; closing it cancels.
class TFdialog : public TFbaseform {
public:
    TFdialog(BoxKind kind, const QString &text, const QString &caption);
    void reject() override { done(int(BoxAnswer::Cancelled)); }

protected:
    void showEvent(QShowEvent *event) override;

private:
    const bool isQuestion_;
};
