#pragma once

#include "rules/stock/goods_search.h"
#include "stockroom/common/columns.h"
#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"

#include <QGroupBox>

class QHBoxLayout;

namespace stockroom {

// A list of goods under its type filter and search box. Every change of these reads it anew.
class GoodsBrowser : public QGroupBox {
public:
    // Without a caption there is no filter for the type.
    GoodsBrowser(const QString &title, const QString &typeCaption, const Columns &columns);

    void Show(GoodsView view, const QString &warehouse = {});
    void Load();
    std::optional<Row> Chosen();                       // as it is now; throws when another station has deleted it
    void OnTaken(const std::function<void()> &action); // Enter in the search box or the list, or a double click

    QHBoxLayout *const filterRow, *const optionRow; // the form adds its own
    TextEdit *const search;
    Grid *const list;

private:
    void Find(); // other goods: then one of them is chosen

    ChoiceEdit *type_ = nullptr;
    GoodsFilter filter_;
};

} // namespace stockroom
