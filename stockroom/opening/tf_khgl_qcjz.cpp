/*
 * Keeps opening balances by warehouse: goods taken at the left are added, those at the right are
 * changed or removed. The warehouse field serves all three commands, and balances_ does the
 * checking and writing. Add and Change run the same entry dialog with different save callbacks,
 * then reload the right list and go to the goods it returns. Add passes on to Change when the
 * goods are already in the warehouse.
 */
#include "stockroom/opening/tf_khgl_qcjz.h"

#include "core/tdm.h"
#include "stockroom/common/choices.h"
#include "stockroom/opening/tf_kcgl_qcjzsl.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"

namespace stockroom {

namespace {

// Puts the columns in which the two lists differ between those they share.
Columns GoodsColumns(const Columns &own)
{
    return Joined({{Counted("物料编码", "spxx_bh"), {"名称", "spxx_mc"}, {"物料类型", "splx_mc"}, {"单位", "spxx_dw"}},
                   own,
                   {{"备注", "spxx_bz"}}});
}

} // namespace

TF_khgl_qcjz::TF_khgl_qcjz()
    : StockForm("期初建账"), balances_(DM().db),
      all_(new GoodsBrowser("所有物料信息", "物料类型：", GoodsColumns({{"库存下限", "spxx_kcxx", Amount{}}}))),
      stocked_(new GoodsBrowser(
          "已建账物料", {},
          GoodsColumns({{"成本单价", "kc_cbj", Amount{}}, Summed("库存数量", "kcsl", threeDecimals)}))),
      warehouse_(ListOnFirst(WarehouseOptions()))
{
    auto *layout = new QHBoxLayout(this);
    layout->addWidget(all_, 1);
    layout->addWidget(stocked_, 1);

    const Command add{"添加(F4)", "plus", [this] { Add(); }};
    AddCommand(all_->filterRow, add);
    all_->OnTaken(add.run);

    auto *choice = new QHBoxLayout;
    stocked_->filterRow->insertLayout(0, choice);
    AddCaptioned(choice, "仓库名称：", warehouse_);
    connect(warehouse_, &QComboBox::activated, this, [this] { ShowErrorsOf([this] { ShowStocked(); }); });
    const Command change{"修改(F5)", "pencil", [this] { Change(); }};
    AddCommand(stocked_->filterRow, change);
    stocked_->OnTaken(change.run);
    OfferCommands(*stocked_->list, {change, {.caption = "删除", .run = [this] { Remove(); }}});

    all_->Show(GoodsView::WithType);
    ShowStocked();
    setFocusProxy(all_);
}

// Reloads for the warehouse now chosen. Without goods the list is only reloaded and no row is
// sought.
void TF_khgl_qcjz::ShowStocked(const std::optional<QString> &goods)
{
    stocked_->Show(GoodsView::UsableInWarehouse, warehouse_->Value());
    if (goods) stocked_->list->GoTo(*goods);
}

void TF_khgl_qcjz::Add()
{
    const auto goods = all_->Chosen();
    if (!goods) return;
    if (warehouse_->Value().isEmpty()) RefuseAt(warehouse_, "请先选择仓库名称！");
    const DocumentLine line = DocumentLine::OfGoods(*goods);
    stocked_->search->clear(); // it may hide them
    ShowStocked(line.goods.code);
    // The list may stand on another row or on none if the goods are not in this warehouse, so the
    // id decides and not the mere presence of a current row.
    if (const auto stocked = stocked_->list->Current(); stocked && stocked->Id() == line.goods.id) {
        // Change takes its goods from the right list, which ShowStocked has just put on this row.
        if (IsConfirmed("[" + line.name + "]已经做过期初建账，是否要修改建账信息？")) Change();
        return;
    }
    const auto save = [this](const SeenRow &warehouse, const DocumentLine &entered) {
        balances_.Add(warehouse, entered);
    };
    ShowStocked(TF_kcgl_qcjzsl(line, line.price, warehouse_->Value(), save).Run());
}

void TF_khgl_qcjz::Change()
{
    const auto goods = stocked_->Chosen();
    if (!goods) return;
    const SeenRow warehouse = warehouse_->Chosen();
    const StockPlace place{warehouse.code, goods->Text("spxx_bh")};
    // Asked before the dialog opens, so that nobody fills it in for a balance that cannot be
    // changed.
    balances_.MustBeChangeable(place);

    const DocumentLine listed = DocumentLine::OfGoods(*goods);
    // Stands in when no entry is stored for this place: the row's cost and its stock, counted in
    // the base unit.
    const DocumentLine asItStands = listed.Entered(goods->Amount("kc_cbj"), {.base = goods->Quantity("kcsl")}, {});
    DocumentLine line = balances_.Entered(place).value_or(asItStands);
    // A stored entry keeps its price and quantity, but goods, name and unit are those of the list
    // today.
    line.goods = listed.goods;
    line.name = listed.name;
    line.unit = listed.unit;
    // The dialog can move the balance to another warehouse, so the old and the new one are both
    // passed. Capturing by reference works because Run() ends before these locals do.
    const auto save = [&](const SeenRow &now, const DocumentLine &entered) {
        balances_.Change(warehouse, now, entered);
    };
    ShowStocked(TF_kcgl_qcjzsl(line, listed.price, warehouse.code, save).Run());
}

void TF_khgl_qcjz::Remove()
{
    const auto goods = stocked_->Chosen();
    if (!goods) return;
    const SeenRow warehouse = warehouse_->Chosen(), item = SeenRow::From(*goods, "spxx_bh");
    // Comes before the question, so that a removal that would be refused is never offered for
    // confirmation.
    balances_.MustBeRemovable({warehouse.code, item.code});
    if (ShowCautionBox("确定要删除该物料的期初信息吗？") != BoxAnswer::Confirmed) return;
    stocked_->list->GoOnAfter([&] {
        balances_.Remove(warehouse, item);
        ShowStocked();
    });
}

} // namespace stockroom
