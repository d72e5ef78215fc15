#include "screens/settlement/tfsettlement_any_agio.h"

#include "screens/settlement/till_lists.h"
#include "ui/forms/popup_menu.h"
#include "ui/theme/palette.h"

tfsettlement_any_agio::tfsettlement_any_agio(AnyDiscount &discount) : TillDialog("任意折扣优惠", "折扣"), discount_(discount)
{
    auto *all = AddField({}, new TickEdit("全选/全部取消选择", false));
    connect(all, &QCheckBox::toggled, this, [this](bool on) { TickAll(on); });
    rate_ = AddField("折扣比例：", new MoneyEdit(Money::Whole(1)));
    AddButtonBeside(rate_, "打折", [this] { Discount(); });
    OnEnterIn(rate_, [this] { Discount(); });
    AddWide(list_ = MakeList());
    OfferTicks();
    OnSave([this] {
        Accept();
        return QString();
    });
}

Grid *tfsettlement_any_agio::MakeList()
{
    const auto lineOf = [this](const Row &row) -> SettlementLine & {
        return *std::ranges::find(discount_.lines, row.Int("autoid"), &SettlementLine::autoid);
    };
    const auto retyped = [=](Money SettlementLine::*field) {
        return [=](const Row &row, Money typed) {
            if (!lineOf(row).IsReturn()) lineOf(row).*field = typed; // a return follows the line that it returns
            return RowOf(lineOf(row));
        };
    };
    auto *list = new Grid(
        {
            {"选择", "isselect", CheckBox{}},
            {"菜品名称", "cpmc", PlainText{}, Footer::Count},
            {"单位", "cpdw"},
            {.caption = "单价", .field = "cpdj", .format = Amount{}, .retyped = retyped(&SettlementLine::cpdj), .takesMinus = true},
            {.caption = "折扣", .field = "cpdzl", .format = Quantity{}, .retyped = retyped(&SettlementLine::cpdzl), .takesMinus = true},
            {"数量", "cpsl", Quantity{}},
            {"菜品小类", "cpxlmc"},
            {"状态", "cpztmc"},
        },
        "autoid");
    list->LetTick({.field = "isselect", .byRow = false, .changed = [=](const Row &row, bool ticked) { lineOf(row).isselect = ticked; }});
    list->SetColumnColour("cpdzl", Colour::Alarm);
    list->SetRows(RowsOf(discount_.lines));
    list->setMinimumSize(760, 400);
    return list;
}

void tfsettlement_any_agio::OfferTicks()
{
    OfferMenu(*list_, [this](PopupMenu &menu) {
        menu.Add("全部选择", [this] { TickAll(true); });
        menu.Add("全部取消选择", [this] { TickAll(false); });
    });
}

void tfsettlement_any_agio::TickAll(bool on)
{
    discount_.TickAll(on);
    list_->SetRows(RowsOf(discount_.lines));
}

void tfsettlement_any_agio::Discount()
{
    const auto rate = Money::Parse(rate_->text()).value_or(Money::Whole(-1)); // an empty box gives nothing free
    const QString refusal = discount_.SetRate(rate);
    list_->SetRows(RowsOf(discount_.lines));
    Refuse(discount_.HasTicks() ? static_cast<QWidget *>(rate_) : list_, refusal);
}

void tfsettlement_any_agio::Accept()
{
    const auto fault = discount_.Accept();
    if (!fault) return;
    list_->GoTo(QString::number(discount_.lines[fault->line].autoid));
    Refuse(list_, fault->text);
}
