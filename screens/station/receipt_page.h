#pragma once

#include "core/station_settings.h"
#include "core/tdm.h"
#include "rules/receipts/receipt_preview.h"
#include "screens/station/settings_page.h"

class QGridLayout;
class QLineEdit;
class ReceiptView;
class StyleCombo;
class TemplatePanel;

// What guests get on paper: bills, receipts for prepayments and for goods that they leave here.
class ReceiptPage : public SettingsPage {
public:
    ReceiptPage(tdm &dm, const PrinterSource &stationPrinters);

    std::optional<Refusal> WhyNot() const override;
    void Save() override;

protected:
    void Load() override;

private:
    QLayout *MakePaper();
    QLayout *MakeTexts();
    void ChoosePicture();
    ReceiptWay Way() const;
    ReceiptLook Look() const; // as it stands on the page
    void ShowPanel();
    void ShowPreview();

    struct Tick {
        Setting<bool> setting;
        TickEdit *field;
    };
    tdm &dm_;
    QWidget *panel_; // of the receipt printer
    TemplatePanel *templates_;
    ChoiceEdit *mode_, *brand_, *size_, *details_;
    StyleCombo *style_;
    PrinterChoice *printer_;
    NumberEdit *emptyLines_, *copies_;
    QLineEdit *picture_;
    QLineEdit *title_;
    std::array<QLineEdit *, 3> footers_;
    TickEdit *showsReturns_;
    std::vector<Tick> ticks_;
    ReceiptView *preview_;
    std::vector<ReceiptLine> samples_; // empty until the page is loaded
};
