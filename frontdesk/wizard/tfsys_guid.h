#pragma once

#include "frontdesk/wizard/wizard_steps.h"
#include "ui/forms/tfbaseform.h"

class ClearingChoices;
class QStackedWidget;
class TImgBtn;

// A new owner's way to his own restaurant: it clears the old data and opens the settings in a useful order.
class TFsys_guid : public TFbaseform {
public:
    TFsys_guid();

private:
    enum Stage { Welcome = -1, ClearingStage, SetupStage, StationStage, Finish };

    QWidget *MakeWelcome();
    void TryDemonstration();
    QWidget *MakeStages();
    QWidget *MakeStepButtons(const std::vector<WizardStep> &steps);
    void AddStage(QBoxLayout *column, const QString &caption, const QString &note, QWidget *content);
    void GoTo(int stage);
    void ShowWhetherNextDeletes();
    void Next();
    bool ClearData(); // false: the operator stays where he is

    QStackedWidget *outer_, *stages_;
    ClearingChoices *clearing_;
    QPushButton *begin_, *next_;
    std::vector<TImgBtn *> stageButtons_;
};
