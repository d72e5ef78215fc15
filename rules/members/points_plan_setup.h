#pragma once

#include "core/seen_row.h"
#include "rules/members/points_plans.h"

// c_hyjffamx: a small category or a dish that earns nothing.
struct PointsExclusion {
    enum Kind { Category, Dish };

    Kind kind;
    SeenRow code;
    qint64 id = 0; // 0 while it is new
};

// A points plan as it is kept.
struct PointsPlanTerms {
    SeenRow row; // new without an id
    QString name;
    bool isInUse = true;
    PointsPlan plan; // how it counts
    std::vector<PointsExclusion> exclusions = {};

    static PointsPlanTerms From(const Row &row); // without its exclusions
};

// c_hyjffa with c_hyjffamx, for the setup.
class PointsPlanSetup {
public:
    explicit PointsPlanSetup(Database &db) : db_(db) {}

    Rows List() const;
    Rows Exclusions(const QString &code) const; // id, item (id), hyjffamx_lx, bh, mc, dj; only what still exists
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const PointsPlanTerms &terms, const PointsPlanTerms &before = {}); // its code
    void MustBeUnused(const QString &code) const;                                   // by member types
    void Remove(const SeenRow &plan);
    void RemoveExclusion(const SeenRow &exclusion);

private:
    Database &db_;
};
