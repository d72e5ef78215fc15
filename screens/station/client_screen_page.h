#pragma once

#include "core/settings.h"
#include "screens/station/settings_page.h"

class QFormLayout;
class QStackedWidget;
class TextEdit;
struct ClientScreenSettings;

// What the second screen shows the guests.
class ClientScreenPage : public SettingsPage {
public:
    explicit ClientScreenPage(Settings &printer);
    std::optional<Refusal> WhyNot() const override;
    void Save() override;

protected:
    void Load() override;

private:
    QFormLayout *AddPanel(const QString &note);
    TextEdit *AddPath(QFormLayout *panel, const QString &caption, const QString &hint,
                      std::function<QString(const QString &)> choose);
    void AddContentPanels();
    ClientScreenSettings Value() const;

    Settings &printer_;
    TickEdit *isUsed_;
    ChoiceEdit *monitor_, *bill_, *content_, *videoSize_;
    QStackedWidget *panels_;
    TextEdit *pictureFolder_, *page_, *videoFolder_;
    NumberEdit *seconds_;
};
