/*
 * Offers small dish categories in a drop-down box, grouped below headings for the big ones. The
 * headings are entries without a code, which is how they are recognised and disabled. The tree
 * variant keeps the rows and opens a CategoryPanel in place of the drop-down list.
 */
#include "screens/catalogue/category_edit.h"

#include "screens/catalogue/category_panel.h"

#include <QStandardItemModel>

CategoryEdit::CategoryEdit(const Rows &tree, const QString &code) : ChoiceEdit({})
{
    setToolTip("此处的类别指菜品的小类。");
    setMaxVisibleItems(16);
    SetCategories(tree);
    if (!code.isEmpty()) SetValue(code); // the headings have no code
}

void CategoryEdit::SetCategories(const Rows &tree)
{
    std::vector<Option> entries;
    QString big;
    for (const Row &row : tree) {
        // A heading is added whenever the big code changes, so the rows of one big category have
        // to stand together.
        if (row.Text("cpdl_bh") != big) entries.push_back({{}, "【" + row.Text("cpdl_mc") + "】"});
        big = row.Text("cpdl_bh");
        // A big category without small ones comes as a row with a null here and gives just its
        // heading.
        if (!row.IsNull("cpxl_bh"))
            entries.push_back({row.Text("cpxl_bh"), row.Text("cpxl_mc"), row.Has("id") ? row.Id() : 0});
    }
    SetOptions(entries);
    auto *items = static_cast<QStandardItemModel *>(model());
    for (int i = 0; i < count(); ++i)
        if (itemData(i).toString().isEmpty()) items->item(i)->setEnabled(false); // a big one can't be chosen
    // Without a code the box would stand on a heading, so it is set to show nothing.
    if (Value().isEmpty()) setCurrentIndex(-1);
}

void CategoryTreeEdit::showPopup()
{
    // A cancelled panel gives no code, and the old choice stays.
    if (const auto code = CategoryPanel(tree_, Value()).PickBelow(*this)) SetValue(*code);
    hidePopup(); // lets the arrow come up again
}
