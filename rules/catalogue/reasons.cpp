#include "rules/catalogue/reasons.h"

#include "rules/setup_row.h"

#include <map>

Reasons::Reasons(Database &db, ReasonFor what) : db_(db)
{
    static const std::map<ReasonFor, QString> words{{ReasonFor::Return, "tcyy"}, {ReasonFor::Gift, "zcyy"}, {ReasonFor::Waiver, "mdyy"}};
    const QString word = words.at(what);
    table_ = "c_" + word;
    codeColumn_ = word + "_bh";
    reasonColumn_ = word + "_mc";
}

Rows Reasons::List() const
{
    return db_.Query("select id, " + codeColumn_ + " as code, " + reasonColumn_ + " as reason from " + table_ + " order by " + codeColumn_);
}

QString Reasons::Save(const QString &code, const QString &reason)
{
    Transaction change(db_);
    const QString saved = SaveSetupRow(change, table_, codeColumn_, code, {{reasonColumn_, reason}});
    change.Commit();
    return saved;
}

void Reasons::Remove(const QString &code) { db_.Execute("delete from " + table_ + " where " + codeColumn_ + " = $1", code); }
