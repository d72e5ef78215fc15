#include "chipwriter/key_panel.h"

#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"

#include <QHBoxLayout>
#include <QLineEdit>
#include <QRegularExpressionValidator>

namespace {

QLineEdit *AddKeyBox(QHBoxLayout *line, const QString &caption, const QString &name)
{
    static const QRegularExpression typed("[0-9A-Fa-f.]*");
    auto *box = new QLineEdit;
    box->setObjectName(name);
    box->setEchoMode(QLineEdit::Password);
    box->setMinimumWidth(196); // all 12 characters can be counted
    box->setValidator(new QRegularExpressionValidator(typed, box));
    AddCaptioned(line, caption, box, 1);
    return box;
}

} // namespace

KeyPanel::KeyPanel() : QGroupBox("卡密码")
{
    auto *line = new QHBoxLayout(this);
    line->setSpacing(8);
    current_ = AddKeyBox(line, "当前密码：", "edt1");
    line->addSpacing(14);
    next_ = AddKeyBox(line, "新密码：", "Edit2");
    line->addSpacing(14);
    confirmed_ = AddKeyBox(line, "确认新密码：", "Edit3");
    Expect(CardKind::Contactless);
}

TypedKeys KeyPanel::Keys() const
{
    return {current_->text().trimmed(), next_->text().trimmed(), confirmed_->text().trimmed()};
}

void KeyPanel::SetCurrentKey(const QString &key) { current_->setText(key); }

void KeyPanel::Expect(CardKind kind)
{
    for (QLineEdit *box : {current_, next_, confirmed_}) {
        box->setMaxLength(CardKey::Digits(kind));
        box->setText(QString(CardKey::Digits(kind), 'F'));
    }
}

bool KeyPanel::Accept(const std::optional<KeyProblem> &problem)
{
    if (!problem) return true;
    ShowMessageBox(problem->text, problem->caption);
    FocusOn(problem->box);
    return false;
}

void KeyPanel::FocusOn(KeyBox box)
{
    QLineEdit *field = std::map<KeyBox, QLineEdit *>{
        {KeyBox::Current, current_}, {KeyBox::Next, next_}, {KeyBox::Confirmed, confirmed_}}[box];
    field->setFocus();
    field->selectAll();
}

QList<QWidget *> KeyPanel::Fields() const { return {current_, next_, confirmed_}; }
