/*
 * Edits the price and the counts of one line and derives its totals as the operator types. The
 * constructor splits the line's quantity into base, big and small units; Entered puts the fields
 * together again through line_ and units_. Both stay constant, so repeated calls start from the
 * same line and nothing adds up between them. ShowTotals and the caller use the same Entered, so
 * the totals shown are those handed over.
 */
#include "stockroom/common/unit_entry.h"

#include "core/tdm.h"
#include "stockroom/common/goods_facts.h"
#include "ui/forms/quantity_edit.h"

namespace stockroom {

UnitEntry::UnitEntry(const Texts &texts, const DocumentLine &line, Money listPrice)
    : TillDialog(texts.title, "物料信息", "保存(F5)", "退出(Esc)"), line_(line),
      units_(UnitConversions(DM().db).Of(line.goods.code))
{
    AddGoods(texts.price, listPrice);

    AddGroup(texts.group);
    const UnitCounts counts = line.CountsIn(units_);
    // Focus starts on the price unless a derived class calls StartWithCount; showEvent reads
    // first_ only later, so its constructor is early enough.
    first_ = price_ = AddField(texts.price, (new MoneyEdit(line.price))->AllowNegative());
    price_->setObjectName("price");
    price_->setToolTip(texts.priceHint);
    base_ = AddCount("基本单位数量：", counts.base, line.unit, true);
    big_ = AddCount("大单位数量：", counts.big, units_.bigUnit, units_.HasBig());
    small_ = AddCount("小单位数量：", counts.small, units_.smallUnit, units_.HasSmall());
    total_ = AddField("折算为基本单位总数量：", new ShownText({}, "footer"));
    amount_ = AddField(texts.amount, new ShownText({}, "footer"));

    NumberField *last = nullptr;
    // Goes in the order of Enter and keeps the last enabled field: with a big unit but no small
    // one that is big_, with neither it is base_. ShowTotals reads all four fields, so they are
    // connected only once they exist.
    for (NumberField *field : std::initializer_list<NumberField *>{price_, base_, big_, small_}) {
        connect(field, &QLineEdit::textChanged, this, [this] { ShowTotals(); });
        if (field->isEnabled()) last = field;
    }
    OnEnterIn(last);
    ShowTotals();
}

void UnitEntry::AddGoods(const QString &priceCaption, Money listPrice)
{
    // For a big unit 箱 that holds 12 of the base unit 瓶 this reads 每箱=12瓶. The small unit is told
    // the other way round, as how many of it make one base unit.
    const QString big = "每" + units_.bigUnit + "=" + units_.baseInBig.Shortest() + line_.unit;
    const QString small = "每" + line_.unit + "=" + units_.smallInBase.Shortest() + units_.smallUnit;
    AddWide(GoodsFacts({"物料编号：", line_.goods.code}, {{"物料名称：", line_.name},
                                                          {"基本单位：", line_.unit},
                                                          {priceCaption, listPrice.Text()},
                                                          {"大单位比例：", units_.HasBig() ? big : "无"},
                                                          {"小单位比例：", units_.HasSmall() ? small : "无"}}));
}

QuantityEdit *UnitEntry::AddCount(const QString &caption, Quantity count, const QString &unit, bool isUsed)
{
    QuantityEdit *field = AddField(caption, MakeQuantityEdit(count));
    field->setEnabled(isUsed);
    if (isUsed) AddTextBeside(field, unit);
    return field;
}

DocumentLine UnitEntry::Entered() const
{
    return line_.Entered(price_->Value(), {base_->Value(), big_->Value(), small_->Value()}, units_);
}

void UnitEntry::ShowTotals()
{
    try {
        const DocumentLine line = Entered();
        total_->setText(line.quantity.Shortest() + line.unit);
        amount_->setText(line.amount.Text());
    } catch (const Error &tooLarge) { // saving says it in a box
        // This runs on each change of a field, so the error is shown in place of the amount and
        // goes no further.
        total_->clear();
        amount_->setText(tooLarge.Text());
    }
}

void UnitEntry::showEvent(QShowEvent *event)
{
    TillDialog::showEvent(event);
    // Spontaneous events come from the window system, as when a minimized window returns, and
    // leave the focus where the operator had it. The tab reason makes the field select its text,
    // so typing replaces it.
    if (!event->spontaneous()) first_->setFocus(Qt::TabFocusReason);
}

} // namespace stockroom
