#pragma once

#include "ui/templates/report_template.h"

#include <QTextEdit>

// The text of a template while it is edited, as wide as on its paper. The commands work where the cursor stands.
class TemplateEdit : public QTextEdit {
public:
    explicit TemplateEdit(const QString &html);

    void FitTo(const Paper &paper);

    void InsertName(const QString &name);
    void ToggleBold();

    // These throw when the cursor is in no table. The columns always fill its width together.
    void InsertRow();
    void RemoveRow();
    void InsertColumn();
    void RemoveColumn();
    void WidenColumn(int percent); // below 0 it gets narrower

private:
    QTextTable &Table() const;
};
