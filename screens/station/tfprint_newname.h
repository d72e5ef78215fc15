#pragma once

#include "ui/forms/till_dialog.h"

// The name under which a style is kept. `save` refuses one that is taken by throwing.
class tfprint_newname : public TillDialog {
public:
    explicit tfprint_newname(std::function<void(const QString &name)> save);
};
