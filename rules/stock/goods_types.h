#pragma once

#include "core/database.h"

// s_splx: kinds of goods, "食材".
struct GoodsType {
    QString splx_bh; // code; empty while it is new
    QString splx_mc; // name
    QString splx_bz; // remark

    static GoodsType From(const Row &row) { return {row.Text("splx_bh"), row.Text("splx_mc"), row.Text("splx_bz")}; }
};

class GoodsTypes {
public:
    explicit GoodsTypes(Database &db) : db_(db) {}

    Rows List() const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const GoodsType &type);          // its code
    void MustBeUnused(const QString &code) const; // by goods
    void Remove(const QString &code);

private:
    Database &db_;
};
