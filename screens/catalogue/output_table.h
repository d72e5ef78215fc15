#pragma once

#include "rules/catalogue/output_plan_setup.h"
#include "ui/forms/entry_fields.h"

#include <QTableWidget>

// Who makes the dishes of each small category, and from which warehouse: all of it is chosen in place.
class OutputTable : public QTableWidget {
public:
    OutputTable(const Rows &categories, std::vector<Option> departments, std::vector<Option> warehouses);

    std::vector<PlannedOutput> Value() const;
    QString WhatIsMissing() const; // the first category for which only one of the two is chosen, in words; "" when there is none

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    enum { Category, Department, Warehouse };

    void Place(int row, int column, const std::vector<Option> &options, const QString &code);
    QString Chosen(int row, int column) const;
};
