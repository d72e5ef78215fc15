/*
 * Runs a stocktaking from loading goods to correcting the stock. LoadGoods and OpenSheet both end
 * in Fill, which puts the rows into list_; the list itself holds the counts until SaveSheet or
 * Post collects them through WholeCount. A quantity reaches a row through SetCounted, either from
 * the search box by Pick and ConfirmPicked or from the dialog of CountCurrent. warehouse_ and
 * sheet_ belong to the goods in the list, whatever the choices above show by now. picked_ is the
 * code waiting for its quantity, and empty when there is none.
 */
#include "stockroom/counting/tf_kcpd.h"

#include "core/moment_text.h"
#include "core/quantities.h"
#include "core/tdm.h"
#include "rules/stock/goods_search.h"
#include "stockroom/common/choices.h"
#include "stockroom/counting/count_list.h"
#include "stockroom/counting/tf_bcpd.h"
#include "stockroom/counting/tf_lspd.h"
#include "stockroom/counting/tf_pdsl.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/hourglass.h"
#include "ui/forms/quantity_edit.h"
#include "ui/forms/reader_keys.h"
#include "ui/theme/palette.h"

#include <QKeyEvent>
#include <QRadioButton>

namespace stockroom {

namespace {

Rows RowsOf(const std::vector<CountedGoods> &goods)
{
    Rows rows;
    for (const CountedGoods &item : goods) rows.push_back(item.AsRow());
    return rows;
}

// Seven goods give five names in brackets and then 等7种商品: the number covers all of them, not just
// the unnamed ones.
QString NamesOf(const std::vector<CountedGoods> &goods)
{
    constexpr size_t mostNamed = 5;
    QString names;
    for (size_t i = 0; i < std::min(goods.size(), mostNamed); ++i) names += "[" + goods[i].name + "]";
    if (goods.size() > mostNamed) names += QString("等%1种商品").arg(goods.size());
    return names;
}

// What will be corrected, and what it is worth.
QString DifferencesIn(const StockCount &count)
{
    struct Kind {
        QString name;
        int goods = 0;
        Money worth;
    } surplus{"盘盈"}, loss{"盘亏"};
    for (const CountedGoods &item : count.goods) {
        // Goods that weren't counted are no loss, and those that agree with the stock need no
        // correction.
        if (!item.isCounted || item.difference == Quantity{}) continue;
        Kind &kind = item.difference > Quantity{} ? surplus : loss;
        ++kind.goods;
        // The larger of the amount and its negative is its size, so a loss of -12.5 adds 12.5 and
        // both kinds are told as positive sums.
        kind.worth += std::max(item.differenceAmount, -item.differenceAmount);
    }
    QStringList texts;
    for (const Kind &kind : {surplus, loss})
        if (kind.goods > 0) texts << QString("%1%2种，%3元").arg(kind.name).arg(kind.goods).arg(kind.worth.Text());
    // Without differences the text is empty, and the question in Post stands alone.
    return texts.isEmpty() ? QString() : texts.join("；") + "。<br>";
}

} // namespace

TF_kcpd::TF_kcpd() : StockForm("库存盘点"), stocktaking_(DM().db), list_(new Grid(CountColumns("库存数量"), "bh"))
{
    // Must exist before the Add methods, which cast layout() to it and append to it; the order of
    // their calls is the order on the screen.
    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(14, 10, 14, 8);
    AddLoading();
    AddCounting();
    AddViews();
    rows->addWidget(list_, 1);
    AddFinishing();

    list_->SetColumnColour("pdsl", Colour::Alarm);
    list_->SetEmptyText("没有商品，请先“载入商品”。");
    list_->SetRows({});
    list_->OnKey(Qt::Key_Return, [this] { CountCurrent(); });
    list_->OnDoubleClick([this] { CountCurrent(); });
    ReadCodesInto(*search_, list_->View());
    // Made after AddCounting, because the panel is tied to search_, which is created there.
    found_ = new PickPanel(this, search_,
                           {Counted("商品编码", "spxx_bh"),
                            {"商品名称", "spxx_mc"},
                            {"商品类型", "splx_mc"},
                            {"基本单位", "spxx_dw"},
                            {"成本单价", "kc_cbj", Amount{}},
                            Summed("库存数量", "kcsl", threeDecimals)},
                           [this](const Row &goods) { Pick(goods); });
    found_->onEnterUnfound = [this] { RefuseUnknown(); };
    setFocusProxy(warehouses_);
}

QHBoxLayout *TF_kcpd::AddStep(const QString &text)
{
    auto *rows = static_cast<QVBoxLayout *>(layout());
    auto *heading = new QLabel(text);
    heading->setProperty("role", "header");
    rows->addWidget(heading);
    auto *row = new QHBoxLayout;
    rows->addLayout(row);
    return row;
}

void TF_kcpd::AddLoading()
{
    QHBoxLayout *row = AddStep("第一步：载入要盘点的商品。或打开临时保存的盘点单。");
    AddCaptioned(row, "盘点仓库：", warehouses_ = ListOnFirst(WarehouseOptions()));
    AddCaptioned(row, "商品类型：", types_ = ListOnFirst(GoodsTypeOptions()));
    for (ChoiceEdit *list : {warehouses_, types_}) list->setFixedWidth(180);
    AddCommand(row, {"载入商品", "refresh", [this] { LoadGoods(); }});
    AddCommand(row, {"打开临时盘点单", "folder", [this] { OpenSheet(); }});
    row->addStretch();
    AddCaptioned(row, "上次盘点时间：", new ShownText(stocktaking_.LastPosted()));
}

void TF_kcpd::AddCounting()
{
    QHBoxLayout *row = AddStep("第二步：输入盘点的数量。");
    AddCaptioned(row, "商品编号、名称、条码：", search_ = new SearchEdit);
    search_->setFixedWidth(220);
    // textEdited comes only from the operator's own input. With textChanged, the setText in Pick
    // would start a search that drops the goods just picked.
    connect(search_, &QLineEdit::textEdited, this, [this] { ShowErrorsOf([this] { Search(); }); });
    AddCaptioned(row, "商品名称：", pickedName_ = new ShownText({}, "footer"), 1);
    AddCaptioned(row, "盘点数量：", quantity_ = MakeQuantityEdit());
    OnEnter(quantity_, [this] { ConfirmPicked(); });
    AddCommand(row, {"确定", "tick", [this] { ConfirmPicked(); }});
    AddCaptioned(row, "库存数量：", pickedStock_ = new ShownText({}, "footer"));
    pickedStock_->setFixedWidth(90);
}

void TF_kcpd::AddViews()
{
    auto *row = new QHBoxLayout;
    static_cast<QVBoxLayout *>(layout())->addLayout(row);
    const auto add = [&](const QString &caption, std::function<bool(const Row &)> fits) {
        auto *button = new QRadioButton(caption);
        row->addWidget(button);
        // A switch of views toggles two buttons, and only the one that gets chosen may set its
        // filter.
        connect(button, &QRadioButton::toggled, this, [=, this](bool isChosen) {
            if (isChosen) list_->SetFilter(fits);
        });
        return button;
    };
    // Showing all passes an empty function as the filter.
    showAll_ = add("显示所有商品", {});
    add("显示已盘商品", [](const Row &goods) { return goods.Flag("pdzt"); });
    add("显示未盘商品", [](const Row &goods) { return !goods.Flag("pdzt"); });
    // Comes after the buttons are connected, so that the first choice already reaches the list.
    ShowAll();
    row->addSpacing(24);
    row->addWidget(facts_ = new FactsPanel(FactsPanel::OneRow, {{"盘点仓库："}, {"商品总数："}}), 1);
    AddCommand(row, {"重置盘点数量", "undo", [this] { ResetCounts(); }});
    AddCommand(row, {"导出Excel文件", "export", [this] { ExportGridToXls(*list_, windowTitle()); }});
    // The heading names the warehouse of the goods in the list, not the one chosen above for the
    // next loading.
    AddCommand(row, {"打印盘点单", "print",
                     [this] { printgrid(*list_, windowTitle(), CountHeading(warehouse_.name, MinuteText())); }});
}

void TF_kcpd::AddFinishing()
{
    auto *row = new QHBoxLayout;
    static_cast<QVBoxLayout *>(layout())->addLayout(row);
    row->addWidget(
        new ShownText("第三步：临时保存盘点单，以后可以用第一步打开保存过的盘点单。或者直接修正库存。", "header"), 1);
    AddCommand(row, {"临时保存", "save", [this] { SaveSheet(); }});
    AddMainCommand(row, {.caption = "修正库存", .run = [this] { Post(); }});
}

void TF_kcpd::reject()
{
    // Esc and the closing of the dialog arrive here, so both ask the same question as MayClose
    // does for others.
    if (MayClose()) StockForm::reject();
}

bool TF_kcpd::MayClose() const { return !HasGoods() || IsCautionConfirmed("有商品正在盘，确定要退出吗？"); }

// Esc empties the search box first: a scan ends with Enter, and would confirm that the whole count is given up.
void TF_kcpd::keyPressEvent(QKeyEvent *event)
{
    if (event->key() == Qt::Key_Escape && search_->hasFocus() && !search_->text().isEmpty()) return search_->clear();
    StockForm::keyPressEvent(event);
}

void TF_kcpd::ShowAll() { showAll_->setChecked(true); }

// Starts a count with other goods and forgets whatever belonged to the former one, including its
// sheet, its pick and its view. The rows arrive already read: if reading them throws, this isn't
// entered and the former count stays whole.
void TF_kcpd::Fill(const Named &warehouse, Rows goods)
{
    warehouse_ = warehouse;
    sheet_.clear();
    found_->hide();
    DropPicked();
    facts_->Set("盘点仓库：", warehouse.name);
    ShowAll();
    ShowGoods(std::move(goods));
    search_->setFocus();
}

void TF_kcpd::ShowGoods(Rows goods)
{
    facts_->Set("商品总数：", QString::number(goods.size()));
    list_->SetRows(std::move(goods));
}

void TF_kcpd::LoadGoods()
{
    if (warehouses_->Value().isEmpty()) RefuseAt(warehouses_, "请选择要盘点的仓库！");
    if (HasGoods() && !IsCautionConfirmed("有商品正在仓库，是否要重新载入商品吗？")) return;
    Fill(ChosenIn(*warehouses_), stocktaking_.Load(warehouses_->Value(), types_->Value()));
}

void TF_kcpd::OpenSheet()
{
    ShowAll();
    if (HasGoods() && !IsCautionConfirmed("有商品正在盘点，确定要打开临时盘点单吗？")) return;
    TF_lspd sheets;
    if (sheets.exec() != Accepted) return;
    // `chosen` is read only after Accepted, so the dialog has to set it before it accepts.
    const Row &sheet = *sheets.chosen;
    Fill({sheet.Text("kcpd_ckbh"), sheet.Text("ckxx_mc"), sheet.Id("ckxx_id")}, stocktaking_.GoodsOf(sheet.Id()));
    // Set after Fill, which clears it. SaveSheet and Post pass this time along to tell which
    // stored sheet the count came from.
    sheet_ = sheet.Text("kcpd_rq");
    warehouses_->SetValue(warehouse_.code);
}

// Among what is being counted: the lists above may stand on another warehouse by now.
void TF_kcpd::Search()
{
    // Once the text changes, the earlier pick no longer belongs to it, and Enter in the quantity
    // must not count those goods.
    DropPicked();
    Rows goods = GoodsSearch(DM().db).Find({GoodsView::InWarehouse, {}, search_->Value(), warehouse_.code});
    // The search covers the whole warehouse, but the list may hold a single type of goods; what
    // isn't in the list can't be counted and is taken out.
    std::erase_if(goods, [this](const Row &one) {
        return std::ranges::none_of(list_->AllRows(), [&](const Row &row) { return row.Id("goods_id") == one.Id(); });
    });
    if (goods.empty()) found_->hide();
    else found_->Offer(std::move(goods));
}

// A barcode that nobody knows is told, and the next one replaces it.
void TF_kcpd::RefuseUnknown()
{
    // Enter on an empty box, or on goods already picked, isn't a failed search and stays silent.
    if (!picked_.isEmpty() || search_->Value().isEmpty()) return;
    Search(); // Esc may have hidden what it had found
    if (!found_->isHidden()) return;
    search_->selectAll();
    throw Error("查找的商品不存在，请重新查询！");
}

void TF_kcpd::Pick(const Row &goods)
{
    picked_ = goods.Text("spxx_bh");
    search_->setText(picked_);
    pickedName_->setText(goods.Text("spxx_mc"));
    pickedStock_->setText(goods.Quantity("kcsl").Shortest());
    const auto row = std::ranges::find_if(list_->AllRows(),
                                          [this](const Row &one) { return SameCode(one.Text("bh"), picked_); });
    const bool wasCounted = row != list_->AllRows().end() && row->Flag("pdzt");
    // Goods counted before start with that count, others with the stock: with 10 in stock and 8
    // counted earlier the field shows 8, and without a count 10.
    quantity_->SetValue(wasCounted ? row->Quantity("pdsl") : goods.Quantity("kcsl"));
    quantity_->setFocus(Qt::TabFocusReason);
}

void TF_kcpd::DropPicked()
{
    picked_.clear();
    pickedName_->clear();
    pickedStock_->clear();
}

void TF_kcpd::ConfirmPicked()
{
    if (picked_.isEmpty()) RefuseAt(search_, "请选择要盘点的商品！");
    // Goes to the picked goods and checks that the list really stands there. A row hidden by the
    // view can't become the current one, and without the comparison the quantity could go to
    // whichever row is current.
    const auto choose = [this] {
        list_->GoTo(picked_);
        const auto goods = list_->Current();
        return goods && SameCode(goods->Text("bh"), picked_);
    };
    if (!choose()) ShowAll(); // the view hides it
    // Tried again because ShowAll may have brought the row back into view. If it still isn't
    // found, no row is changed.
    if (choose()) SetCounted(quantity_->Value());
    // Clears the entry and returns to the search box, ready for the next scan.
    DropPicked();
    search_->clear();
    quantity_->SetValue({});
    search_->setFocus();
}

void TF_kcpd::CountCurrent()
{
    const auto goods = list_->Current();
    if (!goods) return;
    TF_pdsl dialog(CountedGoods::From(*goods), warehouse_.name);
    if (dialog.Run()) SetCounted(dialog.Counted());
}

void TF_kcpd::SetCounted(Quantity quantity)
{
    // Needs a current row, which both callers have made sure of. The count is worked out anew from
    // that row, so counting it twice replaces the first quantity and doesn't add to it.
    list_->ReplaceCurrent(CountedGoods::From(*list_->Current()).CountedAs(quantity).AsRow());
    // Setting the same rows again applies the filter anew. Under "显示未盘商品" the row just counted
    // disappears, and GoOnAfter takes care of where the list stands then.
    if (!showAll_->isChecked()) // it may leave the view
        list_->GoOnAfter([this] { list_->SetRows(list_->AllRows()); });
}

void TF_kcpd::ResetCounts()
{
    if (!IsCautionConfirmed("确定要重置盘点数量吗？")) return;
    ShowAll();
    Rows rows;
    // Each row is rebuilt without its count, so the goods stay in the list and only the counting
    // starts over.
    for (const Row &goods : list_->AllRows()) rows.push_back(CountedGoods::From(goods).Uncounted().AsRow());
    list_->SetRows(std::move(rows));
}

// Nothing when it names deleted goods and the operator keeps them. The others' counts stay either way.
std::optional<StockCount> TF_kcpd::WholeCount()
{
    ShowAll();
    if (!HasGoods()) throw Error("盘点商品不能为空！");
    StockCount count{.warehouse = warehouse_};
    for (const Row &goods : list_->AllRows()) count.goods.push_back(CountedGoods::From(goods));
    // Takes the deleted goods out of count.goods and returns them, so what is left there can be
    // shown and counted on.
    const std::vector<CountedGoods> deleted = stocktaking_.TakeOutDeleted(count.goods);
    if (deleted.empty()) return count;

    if (!IsConfirmed(NamesOf(deleted) + "已经被其他操作员删除，不能盘点。<br>确定要从盘点单中去掉吗？")) return {};
    ShowGoods(RowsOf(count.goods));
    // Checks again, as more goods may have been deleted while the question stood open. Each round
    // has fewer goods, and when none remain the error above ends it.
    return WholeCount();
}

void TF_kcpd::SaveSheet()
{
    auto count = WholeCount();
    if (!count) return;
    // Names the sheet that the count was opened from, or is empty for goods freshly loaded.
    count->sheet = sheet_;
    std::optional<Row> other; // somebody else's, which may hold hours of counting
    const auto mayReplace = [&] {
        return ShowCautionBox("[" + other->Text("kcpd_ygmc") + "]保存的临时盘点单将被替换，确定要保存吗？") ==
               BoxAnswer::Confirmed;
    };
    // SaveSheet returns the sheet that stands in the way, or nothing once the count is stored.
    // After a yes, the count takes over that sheet's time and is saved again; the question returns
    // if yet another sheet turns up. After a no, `other` remains set.
    const auto save = [&](const QString &employee, const QString &remark) {
        count->countedBy = employee;
        count->remark = remark;
        while ((other = stocktaking_.SaveSheet(*count)) && mayReplace()) count->sheet = other->Text("kcpd_rq");
    };
    // The dialog may end well although the operator refused to replace the other sheet; `other`
    // tells this apart, and the list then keeps its counts.
    if (!TF_bcpd(warehouse_.name, save).Run() || other) return;
    list_->SetRows({});
    ShowSuccessBox("保存完成！");
}

void TF_kcpd::Post()
{
    const auto count = WholeCount();
    if (!count) return;
    std::vector<CountedGoods> moved;
    // Called from the saving of TF_bcpd, so that the employee and the remark are known. It returns
    // the goods whose stock has moved since they were loaded, which are left uncorrected.
    const auto post = [&](const QString &employee, const QString &remark) {
        const Hourglass busy;
        moved = stocktaking_.Post({count->warehouse, employee, remark, count->goods, sheet_});
    };
    // The differences are confirmed first and the dialog opens only after that. Leaving at either
    // point changes neither the list nor sheet_.
    if (!IsCautionConfirmed(DifferencesIn(*count) + "确定要修正库存吗？") || !TF_bcpd(warehouse_.name, post).Run())
        return;
    // The goods that remain are no longer the opened sheet, so saving them later must not name it.
    sheet_.clear();
    // Only the goods that moved stay in the list, to be counted again; when there are none, the
    // list is empty.
    list_->SetRows(RowsOf(moved));
    if (moved.empty()) ShowSuccessBox("修正库存完成！");
    else
        ShowMessageBox(NamesOf(moved) + "的库存在盘点期间发生了变动，没有修正，请重新盘点。<br>其余商品修正库存完成！");
}

} // namespace stockroom
