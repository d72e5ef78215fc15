/*
 * Fills the templates for goods received, goods issued and transfers between warehouses. A
 * document comes from the entry form through AsEntered, or from the database through AsStored.
 * Both give a Printed, which ReportOf turns into the values and lines of the template for its
 * series. The sample for the designer takes the path of the entry form, so it gets the same names
 * as a real document.
 */
#include "rules/receipts/stock_document_print.h"

#include "core/clock.h"
#include "rules/stock/document_queries.h"

#include <QLocale>

namespace {

using Type = StockDocumentType;

// A document with what its form and its reprint word differently.
struct Printed {
    // ReportOf takes the date, caption, operator and payable amount from the fields below, not
    // from the entry, because the two sources get them differently.
    StockEntry entry;
    QString date, typeCaption, operatorName;
    Money payable;
};

// The label in front of the name depends on the kind of counterparty. Without a counterparty the
// text is empty, label included.
QString CounterpartyText(const StockEntry &entry)
{
    switch (entry.counterpartyKind) {
    case Counterparty::Supplier: return "供货商：" + entry.counterparty.name;
    case Counterparty::Customer: return "客户：" + entry.counterparty.name;
    case Counterparty::Department: return "出品部门：" + entry.counterparty.name;
    case Counterparty::Nobody: break;
    }
    return {};
}

ReportData::Values ValuesOf(const DocumentLine &line)
{
    // A price that rounding to two decimals doesn't change is printed with Text. One such as 3.125
    // would lose its last digit that way and is printed with Shortest.
    const QString price = line.price == line.price.Rounded(2) ? line.price.Text() : line.price.Shortest();
    // The base unit is passed under two names, "dw" and "jbdw", but the quantities beside them
    // differ: "sl" is the one of the line, "jbsl" the one in base units.
    return {{"bh", line.goods.code},
            {"mc", line.name},
            {"dw", line.unit},
            {"dj", price},
            {"sl", line.quantity.Shortest()},
            {"zje", line.amount.Text()},
            {"jbdw", line.unit},
            {"jbsl", line.baseQuantity.Shortest()},
            {"ddw", line.bigUnit},
            {"dsl", line.bigQuantity.Shortest()},
            {"xdw", line.smallUnit},
            {"xsl", line.smallQuantity.Shortest()}};
}

ReportData ReportOf(const Printed &printed)
{
    const StockEntry &entry = printed.entry;
    // These values go to all three templates; the switch below adds those of the series.
    ReportData report{.values = {{"日期", printed.date},
                                 {"单号", entry.number},
                                 {"经办人", entry.handler},
                                 {"操作员", printed.operatorName},
                                 {"备注", entry.remark}}};
    for (const DocumentLine &line : entry.lines) report.lines.push_back(ValuesOf(line));

    // Nobody else pays.
    const auto amount = [&](Money money) { return Type::Of(entry.type).IsTrade() ? money.Text() : QString(); };
    // Only the In and Out series take these; a transfer has neither contact nor amounts on its
    // template.
    const ReportData::Values trade{{"单据类型", printed.typeCaption},
                                   {"联系人", entry.contact.person},
                                   {"联系电话", entry.contact.phone},
                                   {"联系地址", entry.contact.address}};
    // The series decides on the template and on the wording: the same warehouse is the receiving
    // one for In and the issuing one for Out and Transfer. A new series needs its own case, or the
    // report is left without a template name.
    switch (Type::Of(entry.type).series) {
    case StockSeries::In:
        report.templateName = "rkd.rgf";
        report.values.insert(trade);
        report.values.insert(
            {{"入库单位", CounterpartyText(entry)},
             {"收货仓库", entry.warehouse.name},
             {"应付金额", amount(printed.payable)},
             {"实付金额", amount(entry.paid)},
             {"入库领料", entry.issuedTo ? "入库后直接领料；领料部门：" + entry.issuedTo->name : QString()}});
        break;
    case StockSeries::Out:
        report.templateName = "ckd.rgf";
        report.values.insert(trade);
        report.values.insert({{"出库单位", CounterpartyText(entry)},
                              {"出货仓库", entry.warehouse.name},
                              {"应收金额", amount(printed.payable)},
                              {"实收金额", amount(entry.paid)}});
        break;
    case StockSeries::Transfer:
        report.templateName = "dbd.rgf";
        report.values.insert({{"出货仓库", entry.warehouse.name}, {"调入仓库", entry.receiver.name}});
        break;
    }
    return report;
}

Printed AsEntered(const StockEntry &entry, const QString &operatorName)
{
    // The entry holds its date in ISO form, and the print shows the short Chinese form. A date
    // that can't be read gives an empty text.
    const QString date = QLocale(QLocale::Chinese)
                             .toString(QDate::fromString(entry.date, Qt::ISODate), QLocale::ShortFormat);
    // Nothing is read from the database here: the payable amount is added up from the lines as
    // they stand on the form.
    return {entry, date, Type::Of(entry.type).FormCaption(), operatorName, AmountOf(entry.lines)};
}

// Rebuilds an entry from the stored header and its lines. The date goes into Printed as it is
// stored, and `entry.date` stays empty, since ReportOf doesn't read it.
Printed AsStored(Sql &sql, const QString &number)
{
    // The one warehouse name is that of the receiving warehouse if the document has one, otherwise
    // that of the issuing one. The left joins keep the document printable when its warehouse or
    // partner is no longer found.
    const auto header = sql.First("select s_djxx.*, ckxx_mc, wldw_lxr, wldw_lxdh, wldw_lxdz from s_djxx "
                                  "left join s_ckxx on ckxx_bh = coalesce(nullif(djxx_rkckbh, ''), djxx_ckckbh) "
                                  "left join s_wldw on wldw_bh = djxx_ywdwbh where djxx_bh = $1",
                                  number);
    if (!header) throw Error("单据[" + number + "]已经不存在！");
    const Type &type = Type::Of(header->Int("djxx_lx"));
    // A transfer has two warehouses, but the query joins only one name, so both are taken from the
    // header's own columns djxx_ckckbh and djxx_rkckbh.
    StockEntry entry{
        .type = type.code,
        .number = header->Text("djxx_bh"),
        .warehouse = {.name = header->Text(type.series == StockSeries::Transfer ? "djxx_ckckbh" : "ckxx_mc")},
        .receiver = {.name = header->Text("djxx_rkckbh")},
        .counterpartyKind = type.counterparty,
        .counterparty = {.name = header->Text("djxx_ywdwmc")},
        .contact = type.IsTrade() ? Contact::From(*header) : Contact(),
        .paid = header->Amount("djxx_sfje"),
        .handler = header->Text("djxx_jbr"),
        .remark = header->Text("djxx_bz"),
    };
    // Lines stored as TransferIn stay off the print.
    for (const Row &line : DocumentQueries::LinesOf(sql, number))
        if (line.Int("djmx_lx") != Type::TransferIn) entry.lines.push_back(DocumentLine::From(line));
    // The caption is the type's own, not FormCaption, and operator and payable amount are those
    // stored with the document, whoever reprints it.
    return {entry, header->Text("djxx_kdrq"), type.caption, header->Text("djxx_czy"), header->Amount("djxx_yfje")};
}

} // namespace

void PrintStockEntry(tdm &dm, const StockEntry &entry)
{
    // The operator on the print is the one who is logged in now.
    dm.prompts.ShowReport(ReportOf(AsEntered(entry, dm.login.OperatorName)), ReportOutput::Preview);
}

void PrintStockDocument(tdm &dm, const QString &number)
{
    dm.prompts.ShowReport(ReportOf(AsStored(dm.db, number)), ReportOutput::Preview);
}

ReportData SampleStockDocument(StockSeries series)
{
    // Indexed by the number of the series, so the entries must stand in the order of StockSeries.
    static const std::pair<Type::Code, const char *> samples[] = {
        {Type::Purchase, "RK"}, {Type::Sale, "CK"}, {Type::TransferOut, "DB"}};
    const auto [type, prefix] = samples[int(series)];
    const DocumentLines lines{DocumentLine{{"101"}, "大米", "斤"}.Entered(Money("3"), {.base = Quantity("50")}, {}),
                              DocumentLine{{"102"}, "啤酒", "瓶"}.Entered(Money("4.5"), {.base = Quantity("24")}, {})};
    // The number is made of the prefix, today's eight digits and nine fixed ones, 19 characters in
    // all. The date must be in ISO form, because AsEntered reads it back. The paid amount comes
    // from AmountOf, as the payable one does, so the two agree.
    const StockEntry entry{
        .type = type,
        .number = prefix + Today().toString("yyyyMMdd") + "000100001",
        .date = Today().toString(Qt::ISODate),
        .warehouse = {.name = "默认仓库"},
        .receiver = {.name = "吧台仓库"},
        .counterpartyKind = Type::Of(type).counterparty,
        .counterparty = {.name = "示例单位"},
        .contact = {"张三", "010-12345678", "示例路1号"},
        .paid = AmountOf(lines),
        .handler = "李四",
        .remark = "示例单据",
        .lines = lines,
    };
    return ReportOf(AsEntered(entry, "王五"));
}
