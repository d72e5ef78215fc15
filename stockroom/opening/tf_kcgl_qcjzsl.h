#pragma once

#include "stockroom/common/unit_entry.h"

namespace stockroom {

// The opening balance of one goods item: its warehouse, cost and quantity.
class TF_kcgl_qcjzsl : public UnitEntry {
public:
    using Save = std::function<void(const SeenRow &warehouse, const DocumentLine &line)>;
    TF_kcgl_qcjzsl(const DocumentLine &line, Money listPrice, const QString &warehouse, Save save);
};

} // namespace stockroom
