/*
 * Edits what a guest has prepaid in one payment way. The constructor reads the prepayments of the
 * bill, starts with the way that holds the most, and ties amount, way and shown total together
 * through signals. Saving passes the amount and the way to OpenBills, after a question if money
 * goes back.
 */
#include "screens/table_service/tfdeposit.h"

#include "core/tdm.h"
#include "rules/tables/prepayment.h"
#include "ui/forms/boxes.h"
#include "ui/forms/remembered_tick.h"

namespace {

// Those that may be used now, and those in which money can only go back.
std::vector<Option> WaysFor(Sql &sql, const Prepayment &prepaid)
{
    std::vector<Option> options;
    const auto add = [&](Tender way, const QString &name) { options.push_back({QString::number(int(way)), name}); };
    const PaymentWays offered = Prepayment::Offered(sql);
    for (const PaymentWay &way : offered) add(way.tender, way.name);
    const QStringList names = PaymentMethods::Names(sql);
    // The position in prepaid.ways is the number of the tender and also the index into names. A
    // way that holds money but is no longer offered is added here, so that its amount can still be
    // reached.
    for (int way = 0; way < int(prepaid.ways.size()); ++way)
        if (prepaid.By(Tender(way)) != Money{} && std::ranges::count(offered, Tender(way), &PaymentWay::tender) == 0)
            add(Tender(way), names[way]);
    return options;
}

// Where most of it is, to be looked at first.
Tender MainWay(const Prepayment &prepaid)
{
    // With 0, 50 and 20 this gives the tender numbered 1. Among equal amounts the first wins, so
    // with nothing paid it is number 0.
    return Tender(std::ranges::max_element(prepaid.ways) - prepaid.ways.begin());
}

} // namespace

tfdeposit::tfdeposit(OpenBills &bills, const OpenBill &bill) : EditDialog("宾客预付", "预付信息")
{
    Database &db = DM().db;
    const Prepayment prepaid = Prepayment::Of(db, {bill.number});
    AddField("餐台名称：", new ShownText("[" + bill.table + "]" + bill.tableName));
    AddField("已存金额：", new ShownText(bill.prepaid.Shortest() + " 元"));
    // The split is left out when all of it is cash, or when nothing has been paid.
    if (prepaid.By(Tender::Cash) != prepaid.Total())
        AddField("其中：", new ShownText(TextOfWays(prepaid.ways, PaymentMethods::Names(db))));
    const Tender mostly = MainWay(prepaid);
    auto *amount = AddField("宾客预存：", (new MoneyEdit(prepaid.By(mostly)))->AllowNegative());
    amount->setProperty("role", "amount");
    auto *total = AddFieldBeside(amount, new ShownText);
    total->setMinimumWidth(total->fontMetrics().horizontalAdvance("预付合计：0000000.00 元"));
    auto *way = AddField("付款方式：", new ChoiceEdit(WaysFor(db, prepaid), QString::number(int(mostly))));
    const auto chosen = [way] { return Tender(way->Value().toInt()); };
    const auto showTotal = [=] {
        // The typed amount replaces the old one of this way: with 300 in all, 200 of it in this
        // way, and 250 typed, the total is 350.
        total->setText("预付合计：" + (prepaid.Total() - prepaid.By(chosen()) + amount->Value()).Shortest() + " 元");
    };
    showTotal();
    connect(amount, &QLineEdit::textChanged, this, showTotal);
    // What was typed before the way was chosen stays.
    connect(amount, &QLineEdit::textEdited, this, [this] { isTyped_ = true; });
    // The widgets and helpers are captured by value, because the handler runs after the
    // constructor's locals are gone.
    connect(way, &QComboBox::currentIndexChanged, this, [=, this] {
        if (!isTyped_) amount->SetValue(prepaid.By(chosen()));
        showTotal();
    });
    // The stray ")" belongs to the key as stations have stored it.
    AddWide(printsReceipt_ = new RememberedTick("自动打印宾客预付押金收据", DM().tempsetup, "setup",
                                                "print_deposit_bill)"));
    Check(
        way, [=] { return way->currentIndex() >= 0; },
        "请选择付款方式！<br>没有可选的方式时，请先在“付款方式设置”中勾选适用范围“押金收取”。");
    Check(amount, [=] {
        const Money before = prepaid.By(chosen()), now = amount->Value();
        // Only a decrease to zero or more asks: from 200 to 150 the operator confirms that 50 was
        // given back. A negative amount passes without the question.
        return now >= before || now < Money{} ||
               ShowCautionBox("[" + way->currentText() + "]预付由" + before.Text() + "元减为" + now.Text() +
                              "元。<br>确定已将" + (before - now).Text() + "元退还宾客吗？") == BoxAnswer::Confirmed;
    });
    LeaveLogToRule();
    OnSave([=, &bills] {
        bills.SetPrepayment(bill, amount->Value(), chosen());
        return bill.number;
    });
}

bool tfdeposit::PrintsReceipt() const { return printsReceipt_->isChecked(); }
