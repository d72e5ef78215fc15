/*
 * Puts a prompt above a given field, with buttons to confirm and cancel below. The layout makes
 * the field a child of this window, so its value must be read before the window is destroyed.
 */
#include "ui/forms/tfinputmsg.h"

#include "ui/forms/boxes.h"
#include "ui/forms/shown_text.h"
#include "ui/touch/keypad.h"
#include "ui/touch/touch_screen.h"

TfInputMsg::TfInputMsg(const QString &prompt, const QString &title, QWidget *field) : TFbaseform(title)
{
    auto *label = new ShownText(prompt);
    label->setBuddy(field);
    field->setMinimumWidth(320);

    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(24, 20, 24, 20);
    all->setSpacing(8);
    all->setSizeConstraint(QLayout::SetFixedSize);
    all->addWidget(label);
    all->addWidget(field);
    // Null for any other kind of field, which then gets no keypad, no check and no selection.
    auto *edit = qobject_cast<QLineEdit *>(field);
    if (edit && IsTouchScreen()) {
        edit->setProperty("role", "large");
        edit->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        all->addWidget(new Keypad(Keypad::Calculator, edit), 0, Qt::AlignHCenter);
    }
    all->addSpacing(10);

    QHBoxLayout *buttons = AddButtonRow(all);
    AddMainButton(buttons, "确定(F5)", [=, this] {
        // The amount is checked only on a touch screen. If it can't be parsed, the message appears
        // and the window stays open.
        const bool mustBeAmount = IsTouchScreen() && edit && Keypad::TakesAmounts(*edit);
        if (mustBeAmount && !Money::Parse(edit->text())) ShowMessageBox("数据填写错误，请检查确认！");
        else accept();
    });
    AddCancelButton(buttons);
    if (edit) edit->selectAll(); // the first key replaces what stands there
}
