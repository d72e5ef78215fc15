/*
 * Declares the panel for one ticket route, which passes a whole TicketRoute in and out and keeps
 * no copy of it between the calls. The owner sets the route, runs the checks it needs, and then
 * reads the route back.
 */
#pragma once

#include "rules/kitchen/route_settings.h"
#include "screens/station/refusal.h"

#include <QWidget>

class ChoiceEdit;
class NumberEdit;
class PrinterChoice;
class QFormLayout;
class StyleCombo;
class TickEdit;
struct PrinterSource;

// How the tickets of one route are printed.
class RoutePanel : public QWidget {
public:
    RoutePanel(Database &db, TicketKind kind, PrintType type, const PrinterSource &printers);

    void SetRoute(const TicketRoute &route);
    TicketRoute Route() const;
    void ClearBrand(); // nobody has chosen one yet

    std::optional<Refusal> MissingStyle(const QString &text) const;
    // `ways` is passed on to PrinterChoice::Missing, which can offer its first entry when there
    // are no printers at all.
    std::optional<Refusal> MissingPrinter(const QString &text, ChoiceEdit *ways = nullptr) const;
    std::optional<Refusal> MissingBrand(const QString &text) const;
    std::optional<Refusal> BadNumber() const;
    std::optional<Refusal> PrintsNothing(const QString &wayOut) const; // `wayOut`: for who wants that

    // May stay empty; the button then only refreshes the printer lists. It should return after the
    // list has been edited, because they are asked again right afterwards.
    std::function<void()> onListPrinters; // "设置网络打印机"

private:
    // Pointers to the fields of one kind of ticket. The panel's layout owns the widgets through
    // Qt's parents, so copying a Form is cheap and deletes nothing.
    struct Form {
        TickEdit *on;
        NumberEdit *copies;
        ChoiceEdit *size;

        void Set(const TicketRoute::Form &form) const;
        TicketRoute::Form Value() const;
    };
    Form AddForm(QFormLayout *rows, const QString &caption, const QString &name);

    StyleCombo *style_;
    PrinterChoice *printer_, *backup_;
    ChoiceEdit *brand_, *backupBrand_;
    Form whole_, single_;
    NumberEdit *emptyLines_;
    TickEdit *barcode_, *cut_;
};
