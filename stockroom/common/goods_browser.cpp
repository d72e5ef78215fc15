/*
 * A search box over a grid of goods, with an optional list of types. Typing or choosing a type
 * leads through Find to Load, which copies the inputs into filter_ and fills the grid. Show sets
 * the view and warehouse from outside, and Chosen gives the caller the selected goods, read anew.
 */
#include "stockroom/common/goods_browser.h"

#include "core/tdm.h"
#include "stockroom/common/choices.h"
#include "stockroom/common/stock_form.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"

namespace stockroom {

GoodsBrowser::GoodsBrowser(const QString &title, const QString &typeCaption, const Columns &columns)
    : QGroupBox(title), filterRow(new QHBoxLayout), optionRow(new QHBoxLayout), search(new SearchEdit),
      list(new Grid(columns, "spxx_bh"))
{
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(filterRow);
    layout->addLayout(optionRow);
    layout->addWidget(list, 1);

    // Runs from Qt signals, which exceptions must not pass through, so errors are shown here.
    const auto load = [this] { ShowErrorsOf([this] { Find(); }); };
    // Without a caption type_ gets no list, and Load then searches with an empty type.
    if (!typeCaption.isEmpty()) {
        type_ = ListOnFirst(GoodsTypeOptions());
        AddCaptioned(filterRow, typeCaption, type_);
        connect(type_, &QComboBox::activated, this, load);
        OnEnter(type_, [this] { search->setFocus(Qt::TabFocusReason); });
    }
    search->setMinimumWidth(110); // also beside a long type
    AddCaptioned(filterRow, "查询条件：", search, 1);
    search->setToolTip("可以输入物料编号、名称、名称简码查询");
    // The rows are loaded first, because ChooseWhole looks for the text among those now in the
    // list.
    connect(search, &QLineEdit::textChanged, this, [=, this] {
        load();
        list->ChooseWhole(search->Value(), {"spxx_bh", "spxx_txm", "spxx_mc", "spxx_jm"});
    });
    SteerFrom(search, list);
    list->SetEmptyText("没有符合条件的物料。");
    setFocusProxy(search);
}

void GoodsBrowser::Show(GoodsView view, const QString &warehouse)
{
    // Another view or warehouse counts as a new search, which selects the first row if none is
    // current. With both unchanged the rows are just refreshed, without that step.
    const bool isOther = filter_.view != view || filter_.warehouse != warehouse;
    filter_.view = view;
    filter_.warehouse = warehouse;
    if (isOther) Find();
    else Load();
}

void GoodsBrowser::Find()
{
    Load();
    if (!list->Current()) list->View().selectRow(0);
}

void GoodsBrowser::Load()
{
    filter_.type = type_ ? type_->Value() : QString();
    filter_.text = search->Value();
    list->SetRows(GoodsSearch(DM().db).Find(filter_));
}

// Loads the list again before answering, so the caller gets current values and not those shown
// earlier. The row is found by its id, as its position may have changed. No selection gives an
// empty result; a selected row missing after the reload is an error.
std::optional<Row> GoodsBrowser::Chosen()
{
    const auto shown = list->Current();
    if (!shown) return {};
    Load();
    const Rows &rows = list->AllRows();
    const auto same = std::ranges::find_if(rows, [id = shown->Id()](const Row &row) { return row.Id() == id; });
    if (same == rows.end()) throw Error("所选的物料已被其他操作员删除！");
    return *same;
}

void GoodsBrowser::OnTaken(const std::function<void()> &action)
{
    OnEnter(search, [this, action] {
        search->selectAll(); // the next scan takes its place
        action();
    });
    // Enter in the list, a double click and Enter in the search box all lead to the same action.
    list->OnKey(Qt::Key_Return, action);
    list->OnDoubleClick(action);
}

} // namespace stockroom
