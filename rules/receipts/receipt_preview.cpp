/*
 * Builds the lines of a sample receipt from a style, a look and the caller's dishes, with fixed
 * texts for everything else. The head comes from Head and the dish part from ColumnHeadings and
 * DetailLines, so hidden cells and changed widths show in the result.
 */
#include "rules/receipts/receipt_preview.h"

#include "core/gbk_text.h"

QStringList ReceiptPreview(const ReceiptStyle &style, const ReceiptLook &look, const std::vector<ReceiptLine> &dishes,
                           PreviewRules rules)
{
    const auto fitted = [&](const QString &text) { return FitWidth(text, style.width); };
    const QString dashes(ReceiptStyle::longestRule, '-');
    // At a width of 40, Cut leaves 40 of the 56 dashes, while Whole keeps all 56, because PadRight
    // adds blanks but cuts nothing.
    const QString rule = rules == PreviewRules::Cut ? fitted(dashes) : PadRight(dashes, style.width);
    const DetailSetting details{.layout = look.details.layout, .foodback = look.details.foodback, .sumsAtLeft = true};

    QStringList lines{fitted(PadCenter(look.texts.title, style.width))};
    // The texts stand in the order of ReceiptStyle::Item, from Label to Cashier.
    lines << style.Head({"结账单", "单号:JZ13042500010001", "餐台:大厅1号", "服务:张三", "人数:6人",
                         "进店:2013-01-01 11:30", "离店:2013-01-01 12:30", "打印:2013-01-01 12:35", "收银:李四"});
    lines << rule;
    if (const QString headings = ColumnHeadings(style, details); !headings.isEmpty()) lines << headings;
    lines << DetailLines(dishes, style, details) << rule;
    // The sums agree: 115 - 10 = 105 due, 50 + 40 + 50 + 10 = 150 tendered, 45 change.
    lines << fitted("消费合计:115.00") << fitted("优惠合计:10.00") << fitted("应收合计:105.00") << rule;
    lines << "支付金额:150.00";
    for (const char *tender : {"现金支付:50.00", "储 值 卡:40.00", "银 行 卡:50.00", "餐    券:10.00"})
        lines << QString(ReceiptStyle::tenderIndent, ' ') + tender;
    lines << "找零金额:45.00" << rule;
    if (style.items[ReceiptStyle::Signature].shown) lines << fitted("贵宾联系人/签字:") << "";
    for (const QString &footer : look.texts.footers) lines << fitted(footer);
    return lines;
}
