/*
 * Shows the dish categories as a two-level tree in a modal window and returns the code of the
 * small one that was picked. The constructor fills the tree and selects the present category;
 * PickBelow then places the window and runs it. Only small categories carry a code, so Confirm can
 * refuse a big one by looking for an empty code.
 */
#include "screens/catalogue/category_panel.h"

#include "ui/theme/palette.h"

#include <QBoxLayout>
#include <QScreen>
#include <QTreeWidget>

namespace {

void Stress(QTreeWidgetItem *node, bool isOn)
{
    // There may be no node, as when nothing was current before, and big categories are left in
    // their plain look.
    if (!node || !node->parent()) return;
    QFont font = node->treeWidget()->font();
    font.setBold(isOn);
    node->setFont(0, font);
    node->setForeground(0, isOn ? QBrush(Colour::Alarm) : QBrush());
}

} // namespace

CategoryPanel::CategoryPanel(const Rows &tree, const QString &code) : TFbaseform("菜品类别"), t2(new QTreeWidget)
{
    t2->setHeaderHidden(true);
    t2->setUniformRowHeights(true);
    t2->setExpandsOnDoubleClick(false);
    t2->setToolTip("在分类列表中，只允许选择菜品小类信息作为当前菜品的类别。");
    // Connected before Fill, so that the first selection is stressed and expanded like later ones.
    connect(t2, &QTreeWidget::currentItemChanged, this, [](QTreeWidgetItem *node, QTreeWidgetItem *before) {
        Stress(before, false);
        Stress(node, true);
        if (node) node->setExpanded(true);
    });
    connect(t2, &QTreeWidget::itemDoubleClicked, this, [this] { Confirm(); });
    Fill(tree, code);

    auto *bar = new QHBoxLayout;
    bar->addStretch();
    AddMainButton(bar, "确定(F5)", [this] { Confirm(); });
    AddCancelButton(bar);
    auto *page = new QVBoxLayout(this);
    page->addWidget(t2, 1);
    page->addLayout(bar);
    t2->setFocus();
    resize(280, 380);
}

// The newest big category stands first.
void CategoryPanel::Fill(const Rows &tree, const QString &code)
{
    QTreeWidgetItem *chosen = nullptr;
    QString big;
    for (const Row &row : tree) {
        // Each big category goes in at the top, so topLevelItem(0) below is the one being filled.
        // Rows of the big categories A, A, B end up as B above A.
        if (row.Text("cpdl_bh") != big) t2->insertTopLevelItem(0, new QTreeWidgetItem({row.Text("cpdl_mc")}));
        big = row.Text("cpdl_bh");
        if (row.IsNull("cpxl_bh")) continue;
        auto *node = new QTreeWidgetItem(t2->topLevelItem(0), {row.Text("cpxl_mc")});
        node->setData(0, Qt::UserRole, row.Text("cpxl_bh"));
        if (row.Text("cpxl_bh") == code) chosen = node;
    }
    if (chosen) chosen->parent()->setExpanded(true);
    // An unknown or empty code selects the first big category, which can't be confirmed.
    t2->setCurrentItem(chosen ? chosen : t2->topLevelItem(0));
}

// Big categories have no data in this role, and neither has an invalid index, so both give an
// empty text.
QString CategoryPanel::Chosen() const { return t2->currentIndex().data(Qt::UserRole).toString(); }

void CategoryPanel::Confirm()
{
    // On a big category nothing happens and the window stays open.
    if (!Chosen().isEmpty()) accept();
}

std::optional<QString> CategoryPanel::PickBelow(const QWidget &field)
{
    const QPoint below = field.mapToGlobal(field.rect().bottomLeft());
    // Moves the window up when it would reach below the screen. With the usable bottom at 1079, a
    // height of 380 and a field that ends at 900, the top goes to 699.
    move(below.x(), std::min(below.y(), field.screen()->availableGeometry().bottom() - height()));
    return exec() == Accepted ? std::optional(Chosen()) : std::nullopt;
}
