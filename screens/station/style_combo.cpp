#include "screens/station/style_combo.h"

#include "screens/station/tfprint_style1.h"
#include "ui/forms/commands.h"

namespace {

const QString custom = "自定义打印格式……";

}

StyleCombo::StyleCombo(Database &db, TicketKind kind) : StoredChoice(TicketStyles(db).Names(kind) << custom), db_(db), kind_(kind)
{
    connect(this, &QComboBox::activated, this, [this] {
        if (currentText() == custom) ShowErrorsOf([this] { EditStyles(); });
    });
}

void StyleCombo::showPopup()
{
    shown_ = Value();
    StoredChoice::showPopup();
}

void StyleCombo::EditStyles()
{
    SetValue(shown_);
    tfprint_style1(db_, kind_, shown_).exec();
    SetNames(TicketStyles(db_).Names(kind_) << custom);
    if (!HasChoice()) setCurrentIndex(0);
}
