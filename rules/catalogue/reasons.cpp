/*
 * Serves three tables of the same shape with one set of queries, whose table and column names the
 * constructor derives from the kind of reason.
 */
#include "rules/catalogue/reasons.h"

#include "rules/setup_row.h"

#include <map>

Reasons::Reasons(Database &db, ReasonFor what) : db_(db)
{
    static const std::map<ReasonFor, QString> words{
        {ReasonFor::Return, "tcyy"}, {ReasonFor::Gift, "zcyy"}, {ReasonFor::Waiver, "mdyy"}};
    // For a gift this gives c_zcyy, zcyy_bh and zcyy_mc. They are joined into the SQL as text
    // because identifiers can't be bound as parameters; at() throws for a kind without a word.
    const QString word = words.at(what);
    table_ = "c_" + word;
    codeColumn_ = word + "_bh";
    reasonColumn_ = word + "_mc";
}

Rows Reasons::List() const
{
    return db_.Query("select id, " + codeColumn_ + " as code, " + reasonColumn_ + " as reason from " + table_ +
                     " order by " + codeColumn_);
}

QString Reasons::Save(const SeenRow &row, const QString &reason, const QString &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, table_, row, {{reasonColumn_, reason}}, {{reasonColumn_, before}});
    change.Commit();
    return code;
}

void Reasons::Remove(const SeenRow &reason) { RemoveSetupRow(db_, table_, reason); }
