#pragma once

#include "rules/kitchen/ticket_styles.h"
#include "ui/forms/tfbaseform.h"

#include <vector>

class ChoiceEdit;
class NumberEdit;
class QBoxLayout;
class QPlainTextEdit;
class TickEdit;

// Changes, copies and removes the styles for one kind of ticket, and shows what they look like.
class tfprint_style1 : public TFbaseform {
public:
    tfprint_style1(Database &db, TicketKind kind, const QString &style);

private:
    struct Switch {
        bool TicketStyle::*field;
        TickEdit *tick;
    };
    struct Cell {
        QString caption;
        TickEdit *tick;
        NumberEdit *width;
    };
    QWidget *MakeHeadGroup();
    QWidget *MakeDetailGroup();
    QWidget *MakeOtherGroup();
    TickEdit *AddSwitch(const QString &caption, bool TicketStyle::*field);
    void LoadStyle();
    void ShowPreview();
    QString WhyNot() const; // it can't be saved as it stands
    TicketStyle OnScreen() const;
    TicketStyle Checked() const; // throws when a number is missing
    void Save();
    void SaveAs();
    void Remove();

    TicketStyles styles_;
    TicketKind kind_;
    Rows samples_;
    ChoiceEdit *names_;
    NumberEdit *width_;
    std::vector<Switch> switches_;
    std::vector<Cell> cells_;
    QPlainTextEdit *preview_;
    bool loading_ = false;
};
