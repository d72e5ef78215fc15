#pragma once

#include "core/seen_row.h"

// c_cpfamx: where a small category is made, and from which warehouse its goods come. Both are empty while nobody makes
// it.
struct PlannedOutput {
    SeenRow category;
    SeenRow department;
    SeenRow warehouse;

    bool IsPlanned() const { return !department.code.isEmpty(); }
    bool operator==(const PlannedOutput &) const = default;
};

// c_cpfa: a plan that operating points can name.
struct OutputPlan {
    SeenRow row; // new without an id
    QString name;
    bool isDefault = false; // at most one is
    QString remark;
    std::vector<PlannedOutput> outputs = {};

    static OutputPlan From(const Row &row); // without its outputs
};

class OutputPlanSetup {
public:
    explicit OutputPlanSetup(Database &db) : db_(db) {}

    Rows List() const;
    // With the names of category, department and warehouse; what nobody makes is left out.
    Rows Outputs(const QString &code) const;
    // Every small one, with its department and warehouse in this plan. A new one, without a code, begins as the default
    // plan: no dish is refused because its category was forgotten.
    Rows Categories(const QString &code) const;
    Rows Warehouses() const; // those in use
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const OutputPlan &plan, const OutputPlan &before = {}); // its code
    void Remove(const SeenRow &plan);                                    // refuses while an operating point has it

private:
    Database &db_;
};
