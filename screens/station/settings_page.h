#pragma once

#include "core/settings_form.h"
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
        shown_ = Fields();
        form_.Remember([this] { Save(); });
    }
    void SaveChanges()
    {
        form_.Save([this] { Save(); });
    }
    QString Changes() const { return ChangesText(shown_, Fields()); } // for the system log

    virtual std::optional<Refusal> WhyNot() const { return {}; } // it can't be saved as it stands
    virtual void SaveInDatabase(Transaction &) {}                // last, when nothing is refused any more

protected:
    virtual void Load() = 0;
    virtual void Save() = 0; // all that it shows, into the settings files, which may still refuse a text

    SettingsForm form_;

private:
    ShownFields Fields() const { return ReadFields(*this, HiddenFields::Read); }

    bool loaded_ = false;
    ShownFields shown_; // before anybody typed
};
