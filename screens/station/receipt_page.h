#pragma once

#include "core/tdm.h"
#include "screens/station/settings_page.h"

class QGridLayout;
class QLineEdit;

// What guests get on paper: bills, receipts for prepayments and for goods that they leave here.
class ReceiptPage : public SettingsPage {
public:
    ReceiptPage(tdm &dm, const QStringList &stationPrinters);

    std::optional<Refusal> WhyNot() const override;
    void Save() override;

protected:
    void Load() override;

private:
    QLayout *MakePaper();
    QLayout *MakeTexts();
    void ChoosePicture();

    struct Text {
        const char *key, *missing;
        QLineEdit *field;
    };
    struct Tick {
        const char *key;
        TickEdit *field;
    };
    tdm &dm_;
    QWidget *panel_;
    ChoiceEdit *mode_, *brand_, *size_, *details_;
    StoredChoice *style_, *printer_;
    NumberEdit *emptyLines_, *copies_;
    QLineEdit *picture_;
    std::vector<Text> texts_;
    std::vector<Tick> ticks_;
};
