#pragma once

#include "rules/ordering/dish_transfer.h"
#include "ui/forms/choice_dialog.h"

class LineTicks;
class QCheckBox;
class QLineEdit;

// Dishes go from this bill to that of another table. It is accepted when they have gone.
class tfmovefood : public ChoiceDialog {
public:
    tfmovefood(tdm &dm, PendingOrder &order, int current); // position of the line to begin with

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void PickOnTap(QWidget &caption); // on it, or on the target's box
    void PickTarget();
    void Confirm();

    DishTransfer transfer_;
    const QString ownTable_;
    std::optional<TransferTarget> target_;
    LineTicks *lines_;
    QLineEdit *shownTarget_;
    QCheckBox *tellKitchen_;
    QObjectList pickers_;
};
