#pragma once

#include "rules/stock/partners.h"
#include "rules/stock/stock_entry.h"
#include "ui/forms/entry_fields.h"

namespace stockroom {

// What the inventory's drop-down lists offer.
std::vector<Option> WarehouseOptions();    // the usable ones
std::vector<Option> AllWarehouseOptions(); // those that were stopped, too
std::vector<Option> DepartmentOptions();
std::vector<Option> EmployeeOptions();                               // those who have left, too
std::vector<Option> GoodsTypeOptions();                              // "所有类型" first
std::vector<Option> PartnerNames(std::optional<Partner::Kind> kind); // the usable ones; their names serve as codes
std::vector<Option> PartnerKindOptions();

ChoiceEdit *ListOnFirst(const std::vector<Option> &options);
inline Named ChosenIn(const ChoiceEdit &list) { return {list.Value(), list.currentText(), list.Chosen().id}; }
std::optional<int> NumberOrAll(const QString &code); // of a list whose first entry stands for all

} // namespace stockroom
