/*
 * Turns a flat list of dishes into a tree of big categories, small categories and dishes with tick
 * boxes. The nodes hold only names; dishes_ links each dish node to its row in rows_, and both
 * Ticked and GoTo work through these pairs. Qt keeps the boxes of the categories and of their
 * dishes in step.
 */
#include "screens/catalogue/dish_tree.h"

#include "core/quantities.h"

namespace {

QTreeWidgetItem *Node(const QString &name, Qt::ItemFlags more)
{
    auto *node = new QTreeWidgetItem({name});
    node->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable | more);
    // Qt draws no box for an item that has never been given a check state.
    node->setCheckState(0, Qt::Unchecked);
    return node;
}

} // namespace

DishTree::DishTree(Rows dishes) : rows_(std::move(dishes))
{
    setHeaderHidden(true);
    setUniformRowHeights(true);
    QList<QTreeWidgetItem *> bigOnes;
    QString bigCode, smallCode;
    // Rows have to come sorted by big and then small category, because a node is started whenever
    // a code differs from the row before. A small code must belong to one big category only, as it
    // is compared across them.
    for (size_t row = 0; row < rows_.size(); ++row) {
        const Row &dish = rows_[row];
        if (dish.Text("cpdl_bh") != bigCode) bigOnes << Node(dish.Text("cpdl_mc"), Qt::ItemIsAutoTristate);
        bigCode = dish.Text("cpdl_bh");
        // A null marks a big category without small ones, and further down a small one without
        // dishes. Their nodes still appear.
        if (dish.IsNull("cpxl_bh")) continue;
        QTreeWidgetItem *big = bigOnes.last();
        if (dish.Text("cpxl_bh") != smallCode) big->addChild(Node(dish.Text("cpxl_mc"), Qt::ItemIsAutoTristate));
        smallCode = dish.Text("cpxl_bh");
        if (dish.IsNull("cpxx_bh")) continue;
        QTreeWidgetItem *node = Node(dish.Text("cpxx_mc"), Qt::ItemNeverHasChildren);
        big->child(big->childCount() - 1)->addChild(node);
        dishes_.push_back({row, node});
    }
    addTopLevelItems(bigOnes);
    expandAll();
}

// The result follows the order of the rows, not that of the ticking. Category nodes aren't in
// dishes_, so a ticked category counts only through its dishes.
Rows DishTree::Ticked() const
{
    Rows ticked;
    for (const auto &[row, node] : dishes_)
        if (node->checkState(0) == Qt::Checked) ticked.push_back(rows_[row]);
    return ticked;
}

void DishTree::GoTo(const QString &text)
{
    const auto find = [&](const std::function<bool(const QString &)> &fits) {
        return std::ranges::find_if(dishes_, [&](const auto &dish) {
            return std::ranges::any_of(std::initializer_list<const char *>{"cpxx_jm", "cpxx_mc", "cpxx_bh"},
                                       [&](const char *field) { return fits(rows_[dish.first].Trimmed(field)); });
        });
    };
    // A match of a whole field goes first: "12" finds the dish with code 12 even if 112 stands
    // above it. Only when there is none does a part of a field do.
    auto found = find([&](const QString &name) { return SameCode(name, text); });
    if (found == dishes_.end())
        found = find([&](const QString &name) { return name.contains(text, Qt::CaseInsensitive); });
    // An empty text is contained in everything, so it is turned away here.
    if (text.isEmpty() || found == dishes_.end()) return;
    setCurrentItem(found->second);
    setFocus();
}
