/*
 * Lets the operator choose all dishes, a big category or a small one from a tree. Each node stores
 * an index into choices_, and Pick() uses it to give back the choice, which then tests dishes by
 * column and code.
 */
#include "bookings/entry/category_picker.h"

#include "core/tdm.h"
#include "rules/catalogue/dish_categories.h"

#include <QTreeWidget>

namespace bookings {

CategoryPicker::CategoryPicker() : EditDialog("菜品类别", "菜品类别", "选中", "取消"), tree_(new QTreeWidget)
{
    const auto add = [this](QTreeWidgetItem *above, const DishCategoryChoice &choice) {
        auto *node = new QTreeWidgetItem(above, {choice.name});
        node->setData(0, Qt::UserRole, int(choices_.size()));
        choices_.push_back(choice);
        return node;
    };
    QTreeWidgetItem *all = add(tree_->invisibleRootItem(), {}), *big = nullptr;
    QString bigCode;
    for (const Row &row : DishCategoryTree(DM().db)) {
        // A row without a small category adds nothing, so a big category that has none doesn't
        // appear.
        if (row.IsNull("cpxl_bh")) continue;
        // A new big node starts whenever the code changes. The rows must therefore come grouped by
        // big category, or one would appear twice.
        if (!big || row.Text("cpdl_bh") != bigCode)
            big = add(all, {row.Text("cpdl_mc"), "cpxx_dlbh", row.Text("cpdl_bh")});
        bigCode = row.Text("cpdl_bh");
        add(big, {row.Text("cpxl_mc"), "cpxx_xlbh", row.Text("cpxl_bh")});
    }
    tree_->setHeaderHidden(true);
    tree_->setUniformRowHeights(true);
    tree_->setMinimumHeight(380);
    AddWide(tree_);
    tree_->ensurePolished();
    tree_->expandAll();
    tree_->setCurrentItem(all);
    tree_->setFocus();
    connect(tree_, &QTreeWidget::itemDoubleClicked, this, [this] { accept(); });
    OnSave([] { return QString(); });
}

std::optional<DishCategoryChoice> CategoryPicker::Pick()
{
    if (!Run()) return {};
    return choices_[tree_->currentItem()->data(0, Qt::UserRole).toInt()];
}

} // namespace bookings
