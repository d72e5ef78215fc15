/*
 * Dialog for adding or changing one payment method, including the places where it may be used.
 * These are kept as one comma-separated text, which is split into ticks on opening and joined
 * again on saving.
 */
#include "screens/basics/tfpaymoneytype.h"

tfpaymoneytype::tfpaymoneytype(PaymentMethods &methods, const Row *row)
    : EditDialog(row ? "修改付款方式" : "新增付款方式", "付款方式")
{
    const PaymentMethod old = row ? PaymentMethod::From(*row)
                                  : PaymentMethod{.incomeKind = 1, .uses = "宾客结账"}; // cash is built in
    auto *name = AddField("付款方式：", new TextEdit(old.name));
    // Codes and positions agree, since saving takes currentIndex().
    auto *income = AddField("收入类型：",
                            new ChoiceEdit({{"0", "现金收入"}, {"1", "非现金收入"}}, QString::number(old.incomeKind)));
    auto *order = AddField("显示顺序：", new NumberEdit(old.order));
    auto *stopped = AddField("", new TickEdit("停止使用", old.isStopped));
    auto *remark = AddField("备    注：", new TextEdit(old.remark));
    // The captions are also the stored names. The search looks anywhere in the text, which works
    // because none of the five names is part of another.
    std::vector<TickEdit *> scopes;
    for (const char *scope : {"宾客结账", "商品外卖", "押金收取", "挂账回款", "会员充值"})
        scopes.push_back(AddField(scopes.empty() ? "适用范围：" : "", new TickEdit(scope, old.uses.contains(scope))));

    AskIfNotPrintable(name);
    SaveTo(methods, [=] {
        QStringList ticked;
        // Two ticks give "宾客结账,会员充值", no tick an empty text.
        for (const TickEdit *scope : scopes)
            if (scope->Value()) ticked << scope->text();
        return PaymentMethod{old.row,        name->Value(),   income->currentIndex(), ticked.join(','),
                             order->Value(), remark->Value(), stopped->Value()};
    });
}
