/*
 * Lets the cashier tick lines of a settlement and give them a rate or a price of their own. Ticks,
 * rates and prices go straight into the lines of the AnyDiscount that the caller passed, and the
 * grid is filled again from there after a change. Touch screens get boxes that ask for an amount,
 * other stations a rate field and cells to type in. Saving first applies a rate that is still
 * waiting in its field, then has AnyDiscount accept the whole.
 */
#include "screens/settlement/tfsettlement_any_agio.h"

#include "screens/settlement/lines/settlement_line_rows.h"
#include "ui/forms/boxes.h"
#include "ui/forms/cash_edit.h"
#include "ui/forms/popup_menu.h"
#include "ui/theme/palette.h"
#include "ui/touch/touch_screen.h"

tfsettlement_any_agio::tfsettlement_any_agio(AnyDiscount &discount)
    : TillDialog("任意折扣优惠", "折扣"), discount_(discount)
{
    // The list comes first because both layouts below place it and the menu of OfferTicks hangs on
    // it.
    list_ = MakeList();
    if (IsTouchScreen()) {
        AddBoxesForFingers();
        AddBelow(list_);
    } else {
        AddRateField();
        AddWide(list_);
    }
    OfferTicks();
    OnSave([this] {
        // Applies a typed rate for which nobody pressed the button. Field and appliedRate_ both
        // start at 1, so an untouched field does nothing. After 0.9 was applied by the button,
        // saving doesn't apply it again and so leaves alone any cell that was retyped since.
        const bool isTyped = rate_ && !rate_->text().isEmpty() && rate_->Value() != appliedRate_;
        if (isTyped) Discount();
        Accept();
        return QString();
    });
}

void tfsettlement_any_agio::AddRateField()
{
    auto *all = AddField({}, new TickEdit("全选/全部取消选择", false));
    connect(all, &QCheckBox::toggled, this, [this](bool on) { TickAll(on); });
    rate_ = AddField("折扣比例：", new TillEdit<Rate>(Rate::Whole(1)));
    AddButtonBeside(rate_, "打折", [this] { Discount(); });
    OnEnterIn(rate_, [this] { Discount(); });
}

void tfsettlement_any_agio::AddBoxesForFingers()
{
    AddBox("设置已选菜品折扣为：", "设置已选项目的折扣为：", [this](Money typed) {
        const Rate rate = typed.As<Rate>();
        // Takes rates above 0 and up to 1 inclusive: 0.9 goes on to SetRate, while 9, typed for
        // ninety percent, is refused.
        return rate <= Rate{} || rate > Rate::Whole(1) ? "项目折扣只能是大于0小于1的数值！<br>九折请输入0.9。"
                                                       : discount_.SetRate(rate);
    });
    NextColumn();
    AddBox("设置已选菜品单价为：", "设置已选项目的单价为：",
           [this](Money price) { return price < Money{} ? "项目单价只能是大于0的数值！" : discount_.SetPrice(price); });

    auto *all = new QPushButton("选择全部");
    // Otherwise Enter could press this button while it has the focus.
    all->setAutoDefault(false);
    all->setCheckable(true);
    connect(all, &QPushButton::toggled, this, [=, this](bool on) {
        all->setText(on ? "取消全选" : "选择全部");
        TickAll(on);
    });
    Bar().insertWidget(0, all);
}

// A tap on it asks for an amount, which the ticked lines get at once.
void tfsettlement_any_agio::AddBox(const QString &caption, const QString &prompt, std::function<QString(Money)> apply)
{
    Money shown = Money::Whole(1);
    // The lambda is mutable because it keeps its own copy of the last amount, starting with 1, and
    // offers it at the next tap. A cancelled or refused amount leaves that copy as it was.
    const auto ask = [=, this]() mutable -> std::optional<Option> {
        Money typed = shown;
        if (InputMoneyBox(prompt, "添加消费项目", typed) == InputResult::Cancelled) return {};
        const QString refusal = apply(typed);
        // The rows are filled before a refusal is reported, so the grid agrees with the lines in
        // either case.
        list_->SetRows(RowsOf(discount_.lines));
        Refuse(list_, refusal);
        shown = typed;
        return Option{{}, shown.Text()};
    };
    AddField(caption, new PickEdit({{}, shown.Text()}, ask));
}

Grid *tfsettlement_any_agio::MakeList()
{
    const auto lineOf = [this](const Row &row) -> SettlementLine & {
        return *std::ranges::find(discount_.lines, row.Int("autoid"), &SettlementLine::position);
    };
    // The return type is written out because the two returns differ: an empty function, which
    // leaves the cell without an editor, or the lambda that edits it.
    const auto retyped = [=](auto change) -> decltype(Column::retyped) {
        if (IsTouchScreen()) return {}; // a tap anywhere ticks the line
        return [=](const Row &row, Money typed) {
            if (!lineOf(row).IsReturn()) change(lineOf(row), typed); // a return follows the line that it returns
            // The row is built again from the line, so a cell of a return falls back to its old
            // value.
            return RowOf(lineOf(row));
        };
    };
    auto *list = new Grid(
        {
            {"选择", "isselect", CheckBox{}},
            {"菜品名称", "cpmc", PlainText{}, Footer::Count},
            {"单位", "cpdw"},
            {.caption = "单价",
             .field = "cpdj",
             .format = Amount{},
             .retyped = retyped([](SettlementLine &line, Money price) { line.price = price; }),
             .takesMinus = true},
            {.caption = "折扣",
             .field = "cpdzl",
             .format = Shortest{},
             .retyped = retyped([](SettlementLine &line, Money rate) { line.rate = rate.As<Rate>(); }),
             .takesMinus = true},
            {"数量", "cpsl", Shortest{}},
            {"菜品小类", "cpxlmc"},
            {"状态", "cpztmc"},
        },
        "autoid");
    list->LetTick({.field = "isselect", .byRow = false, .changed = [=](const Row &row, bool ticked) {
                       // The tick has to reach the line itself, since the next SetRows rebuilds
                       // the rows from the lines and would lose it otherwise.
                       lineOf(row).isTicked = ticked;
                   }});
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
    const auto rate = Rate::Parse(rate_->text()).value_or(Rate::Whole(-1)); // an empty box gives nothing free
    const QString refusal = discount_.SetRate(rate);
    list_->SetRows(RowsOf(discount_.lines));
    // Without a ticked line the list is at fault, otherwise the rate, and the refusal goes to that
    // one.
    Refuse(discount_.HasTicks() ? static_cast<QWidget *>(rate_) : list_, refusal);
    // Reached only when nothing was refused, so a refused rate is tried again on saving.
    appliedRate_ = rate;
}

void tfsettlement_any_agio::Accept()
{
    const auto fault = discount_.Accept();
    if (!fault) return;
    list_->GoTo(QString::number(discount_.lines[fault->line].position));
    Refuse(list_, fault->text);
}
