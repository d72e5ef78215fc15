#pragma once

#include "ui/entry_fields.h"
#include "ui/money_edit.h"
#include "ui/tfbaseform.h"

#include <optional>

class QGroupBox;

// A small dialog for one row: fields, the checks in their order, and what it writes.
// It writes while it is still open, so a failure loses no typing.
class EditDialog : public TFbaseform {
public:
    EditDialog(const QString &title, const QString &group, const QString &mainButton = "确定(F5)");

    // The key of the row to stand on; nothing when it was cancelled.
    std::optional<QString> Run();

protected:
    template <class Field> Field *AddField(const QString &caption, Field *field)
    {
        AddWidget(caption, field);
        return field;
    }
    void AddHeading(const QString &text);

    // Must hold when the main button is pressed; else the text is shown and the field gets the focus.
    void Check(QWidget *field, std::function<bool()> holds, const QString &text);
    void OnSave(std::function<QString()> save); // gives the row's key

    bool eventFilter(QObject *watched, QEvent *event) override; // Enter and Down go on, Up goes back

private:
    void AddWidget(const QString &caption, QWidget *field);
    void Save();

    struct Condition {
        QWidget *field;
        std::function<bool()> holds;
        QString text;
    };
    std::vector<Condition> conditions_;
    std::function<QString()> save_;
    QGridLayout *rows_;
    QString key_;
};
