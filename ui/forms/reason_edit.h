#pragma once

#include "core/database.h"

#include <QComboBox>

// A reason: one from the list, or any other text. Down and Up step through the list.
class ReasonEdit : public QComboBox {
public:
    explicit ReasonEdit(const Rows &reasons);
    QString Value() const { return currentText().trimmed(); }

protected:
    void showEvent(QShowEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;
};
