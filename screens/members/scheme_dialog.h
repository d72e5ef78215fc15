#pragma once

#include "screens/setup_variant.h"
#include "ui/forms/till_dialog.h"

class QRadioButton;

// The dialog of a member scheme. Enter follows a fixed route and saves at its end; Up and Down stay with the fields.
class SchemeDialog : public TillDialog {
public:
    SchemeDialog(const QString &title, const QString &group, const QString &cancelButton, const SetupVariant &variant);

protected:
    QRadioButton *AddState(bool isUsable); // gives the one for "可用"
    void RouteEnter(QWidgetList route);    // once all fields stand; those that are hidden are passed over
    void MustBeUnique(TextEdit *name, std::function<bool(const QString &name)> isTaken, const QString &text);

    const SetupVariant variant;
};
