#pragma once

#include "core/settings.h"
#include "screens/station/settings_page.h"

#include <QGroupBox>

class TextEdit;

// How this station reads member cards: printer.ini [four].
class CardReaderGroup : public QGroupBox {
public:
    CardReaderGroup();

    void Load(const Settings &printer);
    std::optional<Refusal> WhyNot() const;
    void Save(Settings &printer) const;

private:
    TickEdit *use_;
    ChoiceEdit *kind_, *port_, *speed_;
    TextEdit *key_, *keyAgain_;
    QString shownKey_; // before anybody typed
};
