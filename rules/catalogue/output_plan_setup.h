#pragma once

#include "core/database.h"

// c_cpfamx: where a small category is made, and from which warehouse its goods come. Both are empty while nobody makes
// it.
struct PlannedOutput {
    QString cpfamx_cpxlbh; // small category
    QString cpfamx_cpbmbh; // department
    QString cpfamx_cpckbh; // warehouse

    bool IsPlanned() const { return !cpfamx_cpbmbh.isEmpty(); }
};

// c_cpfa: a plan that operating points can name.
struct OutputPlan {
    QString cpfa_bh;      // code; empty while it is new
    QString cpfa_mc;      // name
    bool cpfa_mr = false; // the default plan; at most one is
    QString cpfa_bz;      // remark
    std::vector<PlannedOutput> outputs;
};

class OutputPlanSetup {
public:
    explicit OutputPlanSetup(Database &db) : db_(db) {}

    Rows List() const;
    Rows Outputs(const QString &code)
        const; // with the names of category, department and warehouse; what nobody makes is left out
    Rows Categories(const QString &code) const; // every small one, with its department and warehouse in this plan
    Rows Warehouses() const;                    // code, name of those in use
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const OutputPlan &plan); // its code
    void Remove(const QString &code);

private:
    Database &db_;
};
