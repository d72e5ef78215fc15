/*
 * Recognises a select of one of four functions whose arguments are all quoted literals, and
 * rebuilds it with numbered places and separate values.
 */
#include "dbrelay/service/branch_call.h"

#include <QRegularExpression>

std::optional<Sql::Statement> BranchCall(const QString &text)
{
    // The possessive quantifiers give nothing back, so a long text that doesn't fit fails without
    // trying other splits.
    static const QString quoted = "'([^']*+(?:''[^']*+)*+)'";
    static const QRegularExpression call(
        "^select (HearFromBranch|WouldHearFromBranch|BranchWithNumber|TakeBranchNumber)\\(((?:" + quoted +
        "(?:, )?)++)\\)\\z"),
        value(quoted);
    const QRegularExpressionMatch found = call.match(text);
    if (!found.hasMatch()) return {};

    Sql::Statement statement;
    QStringList places;
    for (const QRegularExpressionMatch &each : value.globalMatch(found.capturedView(2))) {
        // HearFromBranch('7', 'it''s') becomes HearFromBranch($1, $2) with the values 7 and it's.
        statement.values.emplace_back(each.captured(1).replace("''", "'"));
        places << '$' + QString::number(statement.values.size());
    }
    statement.text = "select " + found.captured(1) + '(' + places.join(", ") + ") as answer";
    return statement;
}
