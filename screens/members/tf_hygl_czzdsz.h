#pragma once

#include "rules/members/top_up_bonus.h"
#include "screens/setup_variant.h"
#include "ui/forms/money_edit.h"
#include "ui/lists/list_page.h"

// What a top-up is worth: the ratio for any amount, over the list of amounts with a bonus of their own.
class TF_hygl_czzdsz : public ListPage {
public:
    TF_hygl_czzdsz(Database &db, const SetupVariant &variant);

protected:
    void showEvent(QShowEvent *event) override;

private:
    QWidget *MakeSettings();
    void ShowSettings();
    TopUpSettings Entered() const;
    bool IsRatioMeant() const;
    void SaveSettings();

    TopUpBonus bonus_;
    const SetupVariant variant_;
    RateEdit *ratio_;
    TickEdit *mayEdit_;
    TopUpSettings shown_; // before anybody typed
};
