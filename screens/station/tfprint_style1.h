/*
 * Connects the shared style dialog to TicketStyles for a single kind of ticket. The base class
 * calls the overrides, which read the fields through OnScreen and pass kind_ along to the store.
 */
#pragma once

#include "rules/kitchen/ticket_styles.h"
#include "screens/station/style_editor.h"

// Changes, copies and removes the styles for one kind of ticket, and shows what they look like.
class tfprint_style1 : public StyleEditor {
public:
    tfprint_style1(Database &db, TicketKind kind, const QString &style);

private:
    struct Switch {
        bool TicketStyle::*field;
        TickEdit *tick;
    };
    struct Cell {
        TickEdit *tick;
        NumberEdit *width;
    };
    QWidget *MakeHeadGroup();
    QWidget *MakeDetailGroup();
    QWidget *MakeOtherGroup();
    TickEdit *AddSwitch(const QString &caption, bool TicketStyle::*field);
    TicketStyle OnScreen(const QString &name) const;

    void FillFields() override;
    void ShowPreview() override;
    bool IsBuiltIn() const override { return styles_.IsBuiltIn(kind_, Name()); }
    void Store() override { styles_.Save(kind_, OnScreen(Name()), shown_); }
    void StoreAs(const QString &name) override { styles_.SaveAs(kind_, OnScreen(name)); }
    void Delete() override { styles_.Remove(kind_, Name()); }

    TicketStyles styles_;
    // Separate from the base's private member of the same name, which serves the change log; this
    // one goes to Save beside the new style.
    TicketStyle shown_; // as it was stored
    TicketKind kind_;
    Rows samples_;
    NumberEdit *width_;
    std::vector<Switch> switches_;
    // In the order of TicketStyle::columns.
    std::vector<Cell> cells_;
    QPlainTextEdit *preview_;
};
