#pragma once

#include "rules/kitchen/route_settings.h"
#include "screens/station/refusal.h"

#include <QWidget>

class ChoiceEdit;
class NumberEdit;
class QFormLayout;
class StoredChoice;
class StyleCombo;
class TickEdit;

// How the tickets of one route are printed.
class RoutePanel : public QWidget {
public:
    RoutePanel(Database &db, TicketKind kind, PrintType type, const QStringList &printers);

    void SetRoute(const TicketRoute &route);
    TicketRoute Route() const;
    void SetPrinters(const QStringList &printers);
    void ClearBrand(); // nobody has chosen one yet

    std::optional<Refusal> MissingStyle(const QString &text) const;
    std::optional<Refusal> MissingPrinter(const QString &text) const;
    std::optional<Refusal> MissingBrand(const QString &text) const;
    std::optional<Refusal> BadNumber() const;

    std::function<void()> onListPrinters; // "设置网络打印机"

private:
    struct Form {
        TickEdit *on;
        NumberEdit *copies;
        ChoiceEdit *size;

        void Set(const TicketRoute::Form &form) const;
        TicketRoute::Form Value() const;
    };
    Form AddForm(QFormLayout *rows, const QString &caption, const QString &name);

    StyleCombo *style_;
    StoredChoice *printer_, *backup_;
    ChoiceEdit *brand_, *backupBrand_;
    Form whole_, single_;
    NumberEdit *emptyLines_;
    TickEdit *barcode_, *cut_;
};
