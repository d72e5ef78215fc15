/*
 * Supplies the options for the inventory's drop-down lists. Each call builds its rule object on
 * the current database and reads again, so nothing is cached here. Codes are strings throughout,
 * and NumberOrAll turns one back into a number for a query.
 */
#include "stockroom/common/choices.h"

#include "core/tdm.h"
#include "rules/catalogue/output_departments.h"
#include "rules/staff/employees.h"
#include "rules/stock/goods_types.h"
#include "rules/stock/warehouses.h"
#include "ui/forms/option_lists.h"

namespace stockroom {

std::vector<Option> WarehouseOptions() { return OptionsOf(Warehouses(DM().db).Usable(), "ckxx_bh", "ckxx_mc"); }

std::vector<Option> AllWarehouseOptions() { return OptionsOf(Warehouses(DM().db).List(), "ckxx_bh", "ckxx_mc"); }

std::vector<Option> DepartmentOptions() { return OptionsOf(OutputDepartments(DM().db).List(), "cpbm_bh", "cpbm_mc"); }

std::vector<Option> EmployeeOptions() { return OptionsOf(Employees(DM().db).List(), "ygxx_bh", "ygxx_mc"); }

std::vector<Option> GoodsTypeOptions()
{
    return WithFirst({"", "所有类型"}, OptionsOf(GoodsTypes(DM().db).List(), "splx_bh", "splx_mc"));
}

std::vector<Option> PartnerNames(std::optional<Partner::Kind> kind)
{
    // The name is both code and caption, so the value of such a list is the partner's name.
    return OptionsOf(Partners(DM().db).List({kind}), "wldw_mc", "wldw_mc");
}

std::vector<Option> PartnerKindOptions()
{
    return {{QString::number(Partner::Supplier), "供货商"}, {QString::number(Partner::Customer), "客户"}};
}

ChoiceEdit *ListOnFirst(const std::vector<Option> &options)
{
    // front() on an empty vector is undefined, hence the empty code when there are no options.
    return new ChoiceEdit(options, options.empty() ? QString() : options.front().code);
}

std::optional<int> NumberOrAll(const QString &code)
{
    // "" gives no number, meaning no restriction, while "3" gives 3. toInt returns 0 for text that
    // is not a number.
    return code.isEmpty() ? std::nullopt : std::optional(code.toInt());
}

} // namespace stockroom
