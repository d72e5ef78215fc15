#pragma once

#include "stockroom/common/unit_entry.h"

namespace stockroom {

// Price and quantity of one line of a document or plan.
class TF_kcgl_sl : public UnitEntry {
public:
    explicit TF_kcgl_sl(const DocumentLine &line)
        : UnitEntry({"录入数量", "录入数量", "基本单价：", "该单价为基本单位的单价", "总金额："}, line, line.price)
    {
        OnSave([this] { return Entered().goods.code; });
    }
};

} // namespace stockroom
