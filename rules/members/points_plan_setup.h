#pragma once

#include "rules/members/points_plans.h"

// A points plan as it is kept.
struct PointsPlanTerms {
    QString hyjffa_bh;     // code; empty while it is new
    QString hyjffa_mc;     // name
    bool hyjffa_zt = true; // in use
    PointsPlan plan;

    static PointsPlanTerms From(const Row &row); // without its exclusions
};

// c_hyjffa with c_hyjffamx, for the setup.
class PointsPlanSetup {
public:
    enum Excluded { Category, Dish }; // hyjffamx_lx

    explicit PointsPlanSetup(Database &db) : db_(db) {}

    Rows List() const;
    Rows Exclusions(const QString &code) const; // id, hyjffamx_lx, bh, mc, dj; only what still exists
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const PointsPlanTerms &terms);   // its code
    void MustBeUnused(const QString &code) const; // by member types
    void Remove(const QString &code);
    void RemoveExclusion(qint64 id);

private:
    Database &db_;
};
