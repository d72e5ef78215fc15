/*
 * Collects log rows and refusals while tables are being opened, and works them off in Run: first
 * the rows are written, then each problem is shown.
 */
#include "rules/table_service/follow_up.h"

#include "core/system_log.h"

#include <algorithm>

void FollowUp::Add(const AddedItems &items, const QString &table)
{
    for (const QString &refusal : items.refusals) Tell(refusal, table);
}

void FollowUp::Tell(const QString &text, const QString &table)
{
    // The text is the key: the same refusal for A1 and A2 stays one problem, shown as 餐台[A1]、[A2]：
    // and the text.
    auto problem = std::ranges::find(problems_, text, &Problem::text);
    if (problem == problems_.end()) problem = problems_.insert(problem, {text, {}});
    if (!table.isEmpty() && !problem->tables.contains(table)) problem->tables << table;
}

QString FollowUp::Problems() const
{
    QStringList texts;
    for (const Problem &problem : problems_) texts << problem.Text();
    return texts.join("<br>");
}

QString FollowUp::Problem::Text() const
{
    return tables.isEmpty() ? text : "餐台[" + tables.join("]、[") + "]：" + text;
}

void FollowUp::Run()
{
    for (const LogRow &row : log_) {
        try {
            WriteSystemLog(row.kind, row.text, frontDeskLogModule);
        } catch (const Error &error) {
            // A row that fails becomes a problem itself, which is why the messages come after this
            // loop.
            Tell(error.Text());
        }
    }
    for (const Problem &problem : problems_) dm_.prompts.Say(problem.Text());
}
