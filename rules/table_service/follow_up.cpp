#include "rules/table_service/follow_up.h"

#include "core/system_log.h"

void FollowUp::Add(const AddedItems &items) { problems_ << items.refusals; }

void FollowUp::Tell(const QString &problem)
{
    if (!problems_.contains(problem)) problems_ << problem;
}

void FollowUp::Run()
{
    for (const LogRow &row : log_) {
        try {
            WriteSystemLog(row.kind, row.text, frontDeskLogModule);
        } catch (const Error &error) {
            Tell(error.Text());
        }
    }
    for (const QString &problem : std::as_const(problems_)) dm_.prompts.Say(problem);
}
