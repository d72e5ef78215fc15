#pragma once

#include "core/seen_row.h"
#include "ui/forms/choice_dialog.h"

class QListWidget;

// A discount plan chosen before the settlement.
class tfagioset : public ChoiceDialog {
public:
    // `agreed` are dishes that no plan makes cheaper.
    tfagioset(const QString &table, const Rows &plans, const QString &current, const QString &agreed);

    std::optional<SeenRow> Run(); // the plan, with the code "*" for none; nothing when the operator chose nothing

private:
    QListWidget *list_;
};
