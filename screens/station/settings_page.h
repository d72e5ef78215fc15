#pragma once

#include "screens/station/refusal.h"
#include "screens/station/route_panel.h"

// A page of the front-desk settings. It reads its settings when it is first shown, or to be saved with the others.
class SettingsPage : public QWidget {
public:
    void LoadOnce()
    {
        if (!loaded_) Load();
        loaded_ = true;
    }
    void LoadAgain() { Load(); } // after a saving that leaves it open

    virtual std::optional<Refusal> WhyNot() const { return {}; } // it can't be saved as it stands
    virtual void Save() = 0;                      // into the settings files, which may still refuse a text
    virtual void SaveInDatabase(Transaction &) {} // last, when nothing is refused any more

protected:
    virtual void Load() = 0;

private:
    bool loaded_ = false;
};
