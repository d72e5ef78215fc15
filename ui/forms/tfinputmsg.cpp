#include "ui/forms/tfinputmsg.h"

#include "ui/forms/shown_text.h"

TfInputMsg::TfInputMsg(const QString &prompt, const QString &title, QWidget *field) : TFbaseform(title)
{
    auto *label = new ShownText(prompt);
    label->setBuddy(field);
    field->setMinimumWidth(320);

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addStretch();

    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(24, 20, 24, 20);
    all->setSpacing(8);
    all->setSizeConstraint(QLayout::SetFixedSize);
    all->addWidget(label);
    all->addWidget(field);
    all->addSpacing(10);
    all->addLayout(buttons);

    AddMainButton(buttons, "确认(F5)", [this] { accept(); });
    AddCancelButton(buttons);
    if (auto *edit = qobject_cast<QLineEdit *>(field)) edit->selectAll(); // the first key replaces what stands there
}
