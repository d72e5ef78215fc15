#pragma once

#include "rules/office/guest_deposits.h"
#include "ui/forms/till_dialog.h"

// The quantity of one kind of goods that is kept, or taken out.
class tfgoodssavelong_edit : public TillDialog {
public:
    enum Mode { Add, Change, TakeOut }; // only a take-out has a note

    // While `save` throws, the dialog stays open.
    tfgoodssavelong_edit(Mode mode, const KeptGoods::Line &preset,
                         std::function<void(Quantity quantity, const QString &note)> save);
};
