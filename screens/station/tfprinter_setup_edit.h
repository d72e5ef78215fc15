#pragma once

#include "rules/kitchen/printer_list.h"
#include "ui/forms/till_dialog.h"

class QRadioButton;

// A printer that the print monitor reaches itself.
class TFprinter_setup_edit : public TillDialog {
public:
    TFprinter_setup_edit(PrinterList &printers, const Row *row); // no row: a new one

private:
    struct Condition {
        QWidget *field;
        std::function<bool()> holds;
        QString text;
    };
    ListedPrinter Value() const;
    void ShowKind();
    void PrintTestPage();
    void Ping();
    // In a thread of its own. It gives the words for its success, if any, or throws why it failed. They are shown if
    // the dialog is still open then.
    void TryOut(QPushButton *button, std::function<QString()> attempt);

    ListedPrinter old_;
    TextEdit *name_, *address_, *remark_;
    QRadioButton *onNetwork_;
    ChoiceEdit *port_;
    NumberEdit *number_;
    QPushButton *test_, *ping_;
    std::vector<Condition> conditions_; // before it is printed on or saved
};
