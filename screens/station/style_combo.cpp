/*
 * Lists style names plus a last entry that opens an editor instead of being a value. The index
 * signal keeps the latest real style in shown_; the activated signal, which comes from the user's
 * own choice, starts the editor.
 */
#include "screens/station/style_combo.h"

#include "screens/station/tfprint_style1.h"
#include "ui/forms/commands.h"

namespace {

const QString custom = "自定义打印格式……";

}

StyleCombo::StyleCombo(std::function<QStringList()> names, std::function<void(const QString &)> edit)
    : StoredChoice(names() << custom), names_(std::move(names)), edit_(std::move(edit))
{
    connect(this, &QComboBox::currentIndexChanged, this, [this] {
        if (currentText() != custom) shown_ = Value();
    });
    connect(this, &QComboBox::activated, this, [this] {
        ShowErrorsOf([this] {
            if (currentText() == custom) EditStyles();
            onChanged();
        });
    });
}

StyleCombo::StyleCombo(Database &db, TicketKind kind)
    : StyleCombo([&db, kind] { return TicketStyles(db).Names(kind); },
                 [&db, kind](const QString &style) { tfprint_style1(db, kind, style).exec(); })
{
}

void StyleCombo::EditStyles()
{
    const QString style = shown_;
    SetValue(style);
    edit_(style);
    SetNames(names_() << custom);
    // The style may have been removed in the editor; the first entry then takes its place.
    if (!HasChoice()) setCurrentIndex(0);
}
