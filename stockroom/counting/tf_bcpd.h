#pragma once

#include "ui/forms/till_dialog.h"

namespace stockroom {

// Who counted, and a remark: asked before a count is put aside or posted.
class TF_bcpd : public TillDialog {
public:
    TF_bcpd(const QString &warehouse, std::function<void(const QString &employee, const QString &remark)> save);
};

} // namespace stockroom
