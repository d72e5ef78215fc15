#pragma once

#include "core/tdm.h"
#include "devices/pole_display.h"
#include "screens/station/settings_page.h"

class CardReaderGroup;
class QRadioButton;
class TextEdit;

// Devices at the till: card reader, the guests' display, caller display and cash drawer.
class DevicesPage : public SettingsPage {
public:
    explicit DevicesPage(tdm &dm);
    std::optional<Refusal> WhyNot() const override;
    void Save() override;

protected:
    void Load() override;

private:
    QWidget *MakeDisplayGroup();
    QWidget *MakeCallerGroup();
    QWidget *MakeDrawerGroup();
    void TryDisplay(Lamp lamp, Money amount);
    void ChooseDrawerDriver();
    void TryDrawer();
    void SaveDrawer();

    tdm &dm_;
    CardReaderGroup *cardReader_;
    TickEdit *useDisplay_, *showsCallers_;
    ChoiceEdit *displayPort_;
    QRadioButton *drawerByCommand_, *drawerByDriver_;
    TextEdit *drawerCommand_, *drawerDriver_;
};
