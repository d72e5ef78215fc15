/*
 * Gathers the values about the house that report templates fill in: the company's data, read from
 * the database at each call, and for slips the footers and the time as well.
 */
#include "rules/receipts/house_values.h"

#include "core/moment_text.h"
#include "rules/company.h"
#include "rules/receipt_texts.h"

ReportData::Values CompanyValues(Database &db, const QString &titleName, const QString &document)
{
    const Company company = Company::Read(db);
    return {{titleName, company.name + document},
            {"企业名称", company.name},
            {"企业联系电话", company.phone},
            {"企业电子邮件", company.email},
            {"企业联系地址", company.address}};
}

ReportData::Values SlipValues(tdm &dm, const QString &document)
{
    const ReceiptTexts texts = ReceiptTexts::ToPrint(dm.printer);
    ReportData::Values values = CompanyValues(dm.db, "单据标题", document);
    // The footers are taken by index, so ToPrint must supply at least three.
    values.insert({{"脚注一", texts.footers[0]},
                   {"脚注二", texts.footers[1]},
                   {"脚注三", texts.footers[2]},
                   {"打印时间", MinuteText()}});
    return values;
}
