/*
 * Writes the collected log rows, where one failure doesn't stop the rest, then tells the operator
 * the problems.
 */
#include "rules/tables/follow_up.h"

#include "core/system_log.h"

void FollowUp::Run()
{
    for (const LogRow &row : log_) {
        try {
            WriteSystemLog(row.kind, row.text);
        } catch (const Error &error) {
            Tell(error.Text());
        }
    }
    for (const QString &problem : std::as_const(problems_)) dm_.prompts.Say(problem);
}
