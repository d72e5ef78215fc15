#pragma once

#include "screens/station/refusal.h"
#include "screens/station/route_panel.h"
#include "ui/forms/shown_fields.h"

// A page of the front-desk settings. It reads its settings when it is first shown, or to be saved with the others.
class SettingsPage : public QWidget {
public:
    void LoadOnce()
    {
        if (!loaded_) LoadAgain();
    }
    void LoadAgain() // after a saving that leaves it open
    {
        Load();
        loaded_ = true;
        shown_ = ReadFields(*this);
    }
    QString Changes() const { return ChangesText(shown_, ReadFields(*this)); } // for the system log

    virtual std::optional<Refusal> WhyNot() const { return {}; } // it can't be saved as it stands
    virtual void Save() = 0;                      // into the settings files, which may still refuse a text
    virtual void SaveInDatabase(Transaction &) {} // last, when nothing is refused any more

protected:
    virtual void Load() = 0;

private:
    bool loaded_ = false;
    ShownFields shown_; // before anybody typed
};
