#pragma once

#include "core/seen_row.h"
#include "core/tdm.h"

// c_yyzd with c_yyzdqy: where tables are opened, orders taken and bills settled.
struct OperatingPoint {
    SeenRow row; // new without an id
    QString name;
    SeenRow department;
    SeenRow outputPlan;
    QString remark;
    std::vector<SeenRow> areas; // it works on

    static OperatingPoint From(const Row &row); // without its areas
};

class OperatingPoints {
public:
    explicit OperatingPoints(Database &db) : db_(db) {}

    // Puts the point with this code into the login state, with its areas and its output plan; without such a one
    // the built-in point. False when there is none at all: the map stays empty until a point is made in the settings.
    bool Enter(LoginState &login, const QString &code) const { return Enter(login, Read(db_, code)); }
    // The same in two steps: another thread reads.
    struct Stored {
        Rows point, areas, outputs;
    };
    static Stored Read(Database &db, const QString &code);
    static bool Enter(LoginState &login, const Stored &stored);

    Rows List() const; // with the names of department and output plan
    QStringList Areas(const QString &code) const;
    QString Save(const OperatingPoint &point, const OperatingPoint &before = {}); // its code
    void Remove(const SeenRow &point);

private:
    Database &db_;
};
