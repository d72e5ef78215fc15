#include "screens/front/deposits/tfgoodssavelong.h"

#include "core/clock.h"
#include "core/made_row.h"
#include "rules/catalogue/dish_categories.h"
#include "screens/front/deposits/tfgoodssavelong_edit.h"
#include "ui/forms/boxes.h"
#include "ui/lists/list_filters.h"

#include <QBoxLayout>
#include <QGroupBox>

namespace {

KeptGoods::Line LineOf(const Row &item, Quantity quantity)
{
    return {item.Trimmed("cpxx_mc"), item.Trimmed("cpxx_dw"), quantity};
}

} // namespace

tfgoodssavelong::tfgoodssavelong(GuestDeposits &deposits)
    : EditDialog("新增商品寄存", "商品寄存", "保存(F5)"), receipt_(new TickEdit("打印寄存小票", false))
{
    const auto *locker = AddField("寄存柜号：", new CodeEdit);
    const auto *guest = AddField("宾客姓名：", new TextEdit);
    const auto *phone = AddField("联系电话：", new CodeEdit);
    NextColumn();
    const auto *note = AddField("寄存备注：", new TextEdit);
    auto *ends = AddField("", new TickEdit("到期日期", false));
    auto *lastDay = AddFieldBeside(ends, new DateEdit(Today().addMonths(1).toString(Qt::ISODate)));
    lastDay->setEnabled(false);
    connect(ends, &QCheckBox::toggled, lastDay, &QWidget::setEnabled);

    auto *lists = new QWidget;
    auto *sides = new QHBoxLayout(lists);
    sides->setContentsMargins(0, 0, 0, 0);
    sides->setSpacing(14);
    sides->addWidget(MakeCatalogue(deposits.Catalogue()), 5);
    sides->addWidget(MakeList(), 4);
    AddBelow(lists);
    Bar().insertWidget(0, receipt_);
    resize(1000, 660);

    Check(
        list_, [this] { return !list_->GetRows().empty(); }, "请选择要寄存的项目后，再进行保存！");
    LeaveLogToRule();
    OnSave([=, this, &deposits] {
        KeptGoods goods{locker->Value(), guest->Value(), phone->Value(), ends->Value() ? lastDay->Value() : QString(),
                        note->Value()};
        for (const Row &item : list_->GetRows()) goods.lines.push_back(LineOf(item, item.Quantity("jcsl")));
        return deposits.Keep(goods);
    });
}

QWidget *tfgoodssavelong::MakeCatalogue(Rows items)
{
    catalogue_ = new Grid({{"编码", "cpxx_bh", PlainText{}, Footer::Count}, {"名称", "cpxx_mc"}, {"单位", "cpxx_dw"}},
                          "cpxx_bh");
    catalogue_->setObjectName("catalogue");
    catalogue_->SetRows(std::move(items));
    catalogue_->OnKey(Qt::Key_Return, [this] { AddItem(); });
    catalogue_->OnDoubleClick([this] { AddItem(); });
    const auto categories = [] { return OptionsOf(DishCategories(DM().db).List(), "cpxl_bh", "cpxl_mc"); };
    auto *filters = new ListFilters(*catalogue_, {{"分类：", "所有分类", "cpxx_xlbh", categories}},
                                    ListSearch{"查找：", {"cpxx_jm", "cpxx_mc", "cpxx_bh", "cpxx_txm"}});
    filters->Load();

    auto *box = new QGroupBox("可寄存的商品");
    auto *column = new QVBoxLayout(box);
    column->addWidget(filters);
    column->addWidget(catalogue_, 1);
    return box;
}

QWidget *tfgoodssavelong::MakeList()
{
    list_ = new Grid(
        {{"名称", "cpxx_mc", PlainText{}, Footer::Count}, {"单位", "cpxx_dw"}, {"寄存数量", "jcsl", Decimals{2}}},
        "cpxx_bh");
    list_->setObjectName("kept");
    list_->SetEmptyText("在左侧双击商品，或按回车键添加");
    list_->OnKey(Qt::Key_Return, [this] { ChangeItem(); });
    list_->OnDoubleClick([this] { ChangeItem(); });
    list_->OnKey(Qt::Key_Delete, [this] { RemoveItem(); });

    auto *box = new QGroupBox("宾客寄存物品清单");
    auto *column = new QVBoxLayout(box);
    auto *bar = new QHBoxLayout;
    column->addLayout(bar);
    AddButton(bar, "添加", [this] { AddItem(); });
    AddButton(bar, "修改", [this] { ChangeItem(); });
    AddButton(bar, "删除", [this] { RemoveItem(); });
    bar->addStretch();
    column->addWidget(list_, 1);
    return box;
}

// The list holds no item twice.
void tfgoodssavelong::AddItem()
{
    const auto item = catalogue_->Current();
    if (!item) return;
    const QString code = item->Text("cpxx_bh");
    if (std::ranges::any_of(list_->GetRows(), [&](const Row &kept) { return kept.Text("cpxx_bh") == code; })) {
        list_->GoTo(code);
        return ChangeItem();
    }
    const auto add = [&](Quantity quantity, const QString &) { list_->Add(ChangedRow(*item, {{"jcsl", quantity}})); };
    tfgoodssavelong_edit(tfgoodssavelong_edit::Add, LineOf(*item, Quantity::Whole(1)), add).Run();
}

void tfgoodssavelong::ChangeItem()
{
    const auto item = list_->Current();
    if (!item) return;
    const auto change = [&](Quantity quantity, const QString &) {
        list_->ReplaceCurrent(ChangedRow(*item, {{"jcsl", quantity}}));
    };
    tfgoodssavelong_edit(tfgoodssavelong_edit::Change, LineOf(*item, item->Quantity("jcsl")), change).Run();
}

void tfgoodssavelong::RemoveItem()
{
    const auto item = list_->Current();
    if (item && ShowCautionBox("确定要删除寄存项目[" + item->Trimmed("cpxx_mc") + "]吗？") == BoxAnswer::Confirmed)
        list_->RemoveCurrent();
}
