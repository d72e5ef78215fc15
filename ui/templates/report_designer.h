#pragma once

#include "core/report_data.h"
#include "ui/forms/shown_fields.h"
#include "ui/forms/tfbaseform.h"
#include "ui/templates/report_template.h"

class PaperFields;
class TemplateEdit;

// Changes the texts, the columns and the paper of a template. Its file changes only when the owner saves.
class ReportDesigner : public TFbaseform {
public:
    // The sample names the template and what can stand in it, and fills the preview. Throws when the template is
    // missing or damaged.
    explicit ReportDesigner(ReportData sample);

    void reject() override; // asks before changes are lost

private:
    QLayout *MakeTextTools();
    QLayout *MakeTableTools();
    void AddTool(QBoxLayout *bar, const QString &caption, std::function<void()> action);
    QWidget *MakeNames();
    ReportTemplate OnScreen() const; // throws when its paper has no room
    void Preview();
    void Save();

    ReportData sample_;
    TemplateEdit *text_;
    PaperFields *paper_;
    ShownFields shown_; // as it is stored
};
