#pragma once

#include "screens/station/settings_page.h"

#include <array>

class CategoryRoutes;
class ChoiceEdit;
class QStackedWidget;

// Who prints kitchen or dish-check tickets, and how.
class TicketPage : public SettingsPage {
public:
    TicketPage(tdm &dm, TicketKind kind, const PrinterSource &stationPrinters);

    PrintType Type() const;
    void SetType(PrintType type);
    TicketSetup Setup() const;
    const TicketSetup &Before() const { return Current().before; } // as it was read

    std::optional<Refusal> WhyNot() const override;
    void Save() override {} // both kinds are saved together

    std::function<void()> onTypeChanged;
    std::function<void()> onListPrinters;

protected:
    void Load() override;

private:
    struct Panels { // for one print type
        RoutePanel *route;
        CategoryRoutes *categories;
        TicketSetup before;
    };
    const Panels &Current() const { return panels_[size_t(Type())]; }
    TicketMode Mode() const;
    void ShowPanel();

    RouteSettings settings_;
    TicketKind kind_;
    ChoiceEdit *mode_, *type_;
    QStackedWidget *panel_;
    QWidget *none_;
    std::array<Panels, 2> panels_;
};
