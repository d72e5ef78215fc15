#pragma once

#include "ui/forms/tfbaseform.h"
#include "ui/lists/report_filters.h"

// The business of a period at a glance: four rows of figures.
class tfconsume_all : public TFbaseform {
public:
    explicit tfconsume_all(Sql &sql);

    void SetDays(const DateRange &days) { filters_->SetDays(days); }

private:
    void QueryTotals();
    void Print() const;

    Sql &sql_;
    ReportFilters *filters_;
    std::vector<QLabel *> values_; // row by row
    Asked shown_;
};
