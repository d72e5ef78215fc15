#pragma once

#include "rules/accounts/settled_bills.h"
#include "ui/forms/tfbaseform.h"
#include "ui/lists/report_page.h"

// A window with lists of settlements or repayments, asked for by time, text and member.
class AccountsForm : public TFbaseform {
protected:
    struct ListDescription {
        QString title;
        QString period, search; // captions
        std::vector<ReportFilters::List> choices = {};
        std::vector<Column> columns;
        QByteArray key = "id";
        std::function<Rows(const BillFilter &filter, const Asked &asked)> rows;
        std::vector<ReportPage::Detail> details;
    };

    AccountsForm(tdm &dm, const QString &title);

    ReportPage *MakeList(const ListDescription &list); // for today until now; it asks nothing yet
    // The lines and the repayments of the settlement whose number stands in this field of a row.
    std::vector<ReportPage::Detail> SettlementDetails(const char *numberField) const;

    tdm &dm_;
};
