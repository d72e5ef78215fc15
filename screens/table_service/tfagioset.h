#pragma once

#include "core/database.h"
#include "ui/forms/choice_dialog.h"

class QListWidget;

// A discount plan chosen before the settlement.
class tfagioset : public ChoiceDialog {
public:
    tfagioset(const QString &table, const Rows &plans, const QString &current);

    std::optional<QString> Run(); // code of the plan, "*" for none; nothing when the operator chose nothing

private:
    QListWidget *list_;
};
