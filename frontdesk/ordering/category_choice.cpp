/*
 * Fills a combo box from category rows, with a disabled heading wherever the big category changes;
 * rows of one big category must therefore be adjacent.
 */
#include "frontdesk/ordering/category_choice.h"

#include <QStandardItemModel>

CategoryChoice::CategoryChoice(const Rows &categories)
{
    setToolTip("此处的类别指菜品的小类。");
    QString above;
    for (const Row &category : categories) {
        if (const QString big = category.Text("cpdl_mc").trimmed(); big != above) {
            addItem(above = big);
            auto *heading = static_cast<QStandardItemModel *>(model())->item(count() - 1);
            heading->setEnabled(false);
        }
        if (const QString small = category.Text("cpxl_mc").trimmed(); !small.isEmpty()) addItem(small);
    }
    // Adding the first item made it current, which here is a heading.
    setCurrentIndex(-1);
}
