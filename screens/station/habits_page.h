/*
 * Declares a settings page that keeps a list of tick boxes, each with the setting and file behind
 * it, next to fields for rounding, text messages and the company. Save covers the settings files;
 * what belongs in the database waits for SaveInDatabase, which works in the caller's transaction.
 */
#pragma once

#include "core/setting.h"
#include "core/tdm.h"
#include "rules/company.h"
#include "screens/station/settings_page.h"

class QBoxLayout;
class SmsGroup;
class TextEdit;

// What the front desk shows, how it settles, what it insists on, and whose it is.
class HabitsPage : public SettingsPage {
public:
    explicit HabitsPage(tdm &dm);
    void Save() override;
    void SaveInDatabase(Transaction &change) override;

protected:
    void Load() override;

private:
    // Carries its own file pointer, so habits from different settings files can share one list.
    // The file is not owned and must outlive the page.
    struct Habit {
        Settings *file;
        Setting<bool> setting;
        TickEdit *tick;
    };
    QBoxLayout *AddGroup(QBoxLayout *columns, const QString &caption);
    TickEdit *Add(QBoxLayout *group, Settings &file, const Setting<bool> &setting, const QString &caption);

    QWidget *MakeCompany();

    tdm &dm_;
    std::vector<Habit> habits_;
    TickEdit *fullScreen_, *rounded_, *cut_;
    ChoiceEdit *roundingUnit_;
    SmsGroup *sms_;
    TextEdit *name_, *telephone_, *mail_, *address_; // the company's
    Company before_;
};
