/*
 * Puts a purchase plan together from a goods browser on the left and a line grid on the right.
 * Chosen goods pass from goods_ into lines_, one at a time or as many as are shown, and Save hands
 * the lines to TF_jhcgd_add. What lies in lines_ counts as unsaved until a save empties the grid,
 * and leaving asks for confirmation until then. The lines of an earlier plan can take the place of
 * the current ones.
 */
#include "stockroom/plans/tf_kcgl_jhcgd.h"

#include "core/quantities.h"
#include "stockroom/common/choices.h"
#include "stockroom/plans/tf_jhcgd.h"
#include "stockroom/plans/tf_jhcgd_add.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"

#include <set>

namespace stockroom {

TF_kcgl_jhcgd::TF_kcgl_jhcgd()
    : StockForm("计划采购单"), goods_(new GoodsBrowser("所有物料信息", "物料类型：",
                                                       {Counted("物料编码", "spxx_bh"),
                                                        {"名称", "spxx_mc"},
                                                        {"单位", "spxx_dw"},
                                                        Summed("当前库存", "kcsl", threeDecimals),
                                                        {"库存下限", "spxx_kcxx", Amount{}}})),
      lines_(new LineGrid)
{
    auto *layout = new QHBoxLayout(this);
    layout->addWidget(goods_, 2);
    // EquipGoods and MakeSelection reach into goods_ and lines_, so both must exist already; the
    // initialiser list sees to that.
    EquipGoods();
    layout->addWidget(MakeSelection(), 3);
    // Usable is also the first option of the list made in EquipGoods, so that list and view agree
    // when the form opens.
    goods_->Show(GoodsView::Usable);
    setFocusProxy(goods_);
}

void TF_kcgl_jhcgd::reject()
{
    if (MayClose()) StockForm::reject();
}

// An empty grid closes without a question. The same answer serves reject and whoever asks through
// UnsavedWork.
bool TF_kcgl_jhcgd::MayClose() const
{
    return lines_->IsEmpty() || IsCautionConfirmed("有物料尚未保存，确定要退出吗？");
}

void TF_kcgl_jhcgd::EquipGoods()
{
    // The view travels as its number in text, since an option's value is a string; the handler
    // below turns it back into a GoodsView.
    const auto option = [](GoodsView view, const QString &name) { return Option{QString::number(int(view)), name}; };
    ChoiceEdit *view = ListOnFirst({option(GoodsView::Usable, "所有"), option(GoodsView::AtOrBelowLimit, "报警物品"),
                                    option(GoodsView::UsedUp, "0库存物品"),
                                    option(GoodsView::NeverStocked, "未进过货物品")});
    AddCaptioned(goods_->optionRow, "显示内容：", view, 1);
    // activated fires when the user picks an entry, not when code sets one, so filling the list
    // loads nothing.
    connect(view, &QComboBox::activated, this,
            [=, this] { ShowErrorsOf([&] { goods_->Show(GoodsView(view->Value().toInt())); }); });
    OnEnter(view, [this] { goods_->setFocus(Qt::TabFocusReason); });

    // Shared by the F4 button and by taking goods in the browser, so both ways enter a line alike.
    // Without chosen goods it does nothing.
    const auto add = [this] {
        if (const auto goods = goods_->Chosen()) lines_->Enter(*goods);
    };
    AddCommand(goods_->optionRow, {"添加(F4)", "plus", add});
    AddCommand(goods_->optionRow, {.caption = "添加当前所有物品", .run = [this] { AddAllShown(); }});
    goods_->OnTaken(add);
}

QWidget *TF_kcgl_jhcgd::MakeSelection()
{
    auto *group = new QGroupBox("已选中物料");
    auto *layout = new QVBoxLayout(group);
    auto *above = new QHBoxLayout, *below = new QHBoxLayout;
    layout->addLayout(above);
    layout->addWidget(lines_, 1);
    layout->addLayout(below);

    auto *filter = new SearchEdit;
    AddCaptioned(above, "物料编号：", filter, 1);
    connect(filter, &QLineEdit::textChanged, this, [=, this] {
        // The filter keeps its own copy of the text, as it is used after this handler has
        // returned. An empty text is contained in every string and so hides no line.
        lines_->SetFilter([text = filter->Value()](const Row &line) {
            return line.Text("bh").contains(text, Qt::CaseInsensitive) ||
                   line.Text("mc").contains(text, Qt::CaseInsensitive);
        });
        lines_->ChooseWhole(filter->Value(), {"bh", "mc"});
    });

    const Command change{"修改(F5)", "pencil", [this] { lines_->ChangeCurrent(); }};
    const Command remove{"删除(F6)", "bin", [this] { lines_->DeleteCurrent(); }};
    const Command save{.caption = "保存(F7)", .run = [this] { Save(); }};
    const Command exportLines{"导出", "export", [this] { ExportGridToXls(*lines_, windowTitle()); }};
    const Command earlier{"历史采购单", "folder", [this] {
                              const auto plan = TF_jhcgd().Run();
                              // The question whether the current lines may give way comes after a
                              // plan was picked, so cancelling the history dialog asks nothing and
                              // changes nothing.
                              if (plan && lines_->MayTakeOver()) lines_->SetLines(plan->lines);
                          }};
    AddCommand(above, change);
    AddCommand(above, remove);
    AddCommand(below, earlier);
    AddCommand(below, exportLines);
    below->addStretch();
    AddMainCommand(below, save);
    AddCommand(below, Leave());

    OfferCommands(*lines_, {change, remove, save, exportLines, earlier});
    lines_->OnKey(Qt::Key_Return, change.run);
    lines_->OnDoubleClick(change.run);
    lines_->SetEmptyText("还没有选中物料，按 F4 添加。");
    return group;
}

// Adds the browser's goods that have no line yet. With A and B shown and A already planned, B
// alone is appended and the line of A keeps what was entered.
void TF_kcgl_jhcgd::AddAllShown()
{
    // CodeOrder decides which codes count as equal, here and in the lookup below.
    std::set<QString, CodeOrder> planned;
    for (const DocumentLine &line : lines_->Lines()) planned.insert(line.goods.code);
    DocumentLines more;
    for (const Row &goods : goods_->list->GetRows())
        if (!planned.contains(goods.Text("spxx_bh"))) more.push_back(DocumentLine::OfGoods(goods));
    lines_->Append(more);
}

void TF_kcgl_jhcgd::Save()
{
    if (lines_->IsEmpty()) throw Error("请选择要保存的物料信息！");
    // A cancelled dialog leaves the lines as they are, so the user can go on working on them.
    if (!TF_jhcgd_add(lines_->Lines()).Run()) return;
    // Emptying the grid also ends the unsaved state that MayClose looks at.
    lines_->SetLines({});
    ShowSuccessBox("保存完成！");
}

} // namespace stockroom
