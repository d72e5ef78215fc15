/*
 * Declares a dialog that collects ticked criteria as closures and turns them into one MemberQuery.
 */
#pragma once

#include "rules/members/member_register.h"
#include "ui/forms/edit_dialog.h"

// The advanced query for members: every ticked criterion must hold.
class TF_hygl_gjcx : public EditDialog {
public:
    TF_hygl_gjcx();

    // Gives nothing when the dialog is left without a result, so the caller can tell that from a
    // query with no criterion ticked.
    std::optional<MemberQuery> Ask() { return Run() ? std::optional(query_) : std::nullopt; }

private:
    void AddCriterion(const QString &caption, const QWidgetList &fields, std::function<void()> apply);
    void AddContainedText(const QString &caption, QString &part);
    void AddChoice(const QString &caption, const std::vector<Option> &options,
                   std::function<void(const QString &code)> apply);
    void AddComparison(const QString &caption, std::optional<MemberQuery::Comparison> &comparison);
    void AddDays(const QString &caption, std::optional<MemberQuery::Span> &span);
    void AddBirthday();

    // The closures in criteria_ refer to parts of this object, so it must stay in place while they
    // exist.
    MemberQuery query_;
    std::vector<std::pair<TickEdit *, std::function<void()>>> criteria_;
};
