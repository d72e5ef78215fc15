/*
 * Builds a three-level tree from category rows: the root for all, big categories, small ones.
 * Codes are kept as user data, and Chosen turns the current node into a filter according to its
 * depth.
 */
#include "frontdesk/ordering/category_tree.h"

namespace {

QTreeWidgetItem *Node(QTreeWidgetItem *above, const QString &name, const QString &code)
{
    auto *node = new QTreeWidgetItem(above, {name});
    node->setData(0, Qt::UserRole, code);
    return node;
}

} // namespace

CategoryTree::CategoryTree(const Rows &categories)
{
    setHeaderLabel("待选菜品分类");
    setFocusPolicy(Qt::NoFocus);
    setRootIsDecorated(false);
    setExpandsOnDoubleClick(false); // "所有菜类" has no arrow that would bring the others back
    setIndentation(14);
    auto *root = Node(invisibleRootItem(), "所有菜类", {});
    QTreeWidgetItem *big = nullptr;
    for (const Row &row : categories) {
        const QString code = row.Trimmed("cpdl_bh"), small = row.Trimmed("cpxl_bh");
        // A new big node starts when the code changes, so rows must come sorted by it: A, A, B
        // gives two nodes, A, B, A would give three.
        if (!big || big->data(0, Qt::UserRole) != code) big = Node(root, row.Trimmed("cpdl_mc"), code);
        if (!small.isEmpty()) Node(big, row.Trimmed("cpxl_mc"), small);
    }
    expandAll();
    setCurrentItem(root);
    // Connected after the root is made current, so construction does not report a choice.
    connect(this, &QTreeWidget::currentItemChanged, this, [this] {
        if (onChosen) onChosen();
    });
}

void CategoryTree::ChooseAll() { setCurrentItem(topLevelItem(0)); }

DishFilter CategoryTree::Chosen() const
{
    const QTreeWidgetItem *node = currentItem();
    // Nothing current or the root: an empty filter, which limits nothing.
    if (!node || !node->parent()) return {};
    const QString code = node->data(0, Qt::UserRole).toString();
    const bool isBig = !node->parent()->parent();
    return {.bigCategory = isBig ? code : QString(), .smallCategory = isBig ? QString() : code};
}
