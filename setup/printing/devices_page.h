/*
 * Declares the settings page for the guests' display and the cash drawer, with loading and saving
 * fitted into SettingsPage.
 */
#pragma once

#include "core/tdm.h"
#include "setup/printing/settings_page.h"

class QRadioButton;
class TextEdit;

// Devices at the till: the guests' display and the cash drawer.
class DevicesPage : public SettingsPage {
public:
    explicit DevicesPage(tdm &dm);
    void Save() override;

protected:
    void Load() override;

private:
    QWidget *MakeDisplayGroup();
    QWidget *MakeDrawerGroup();
    void TryDisplay(int lamp);
    void SaveDrawer();

    // Held by reference, so it must outlive the page.
    tdm &dm_;
    TickEdit *useDisplay_;
    ChoiceEdit *displayPort_;
    QRadioButton *drawerByCommand_, *drawerByDriver_;
    TextEdit *drawerCommand_, *drawerDriver_;
};
