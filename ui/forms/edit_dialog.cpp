#include "ui/forms/edit_dialog.h"

#include "core/setting_log.h"
#include "ui/forms/boxes.h"
#include "ui/forms/holds_typing.h"
#include "ui/touch/keypad.h"
#include "ui/touch/touch_screen.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QMetaProperty>
#include <QRegularExpression>

namespace {

const QRegularExpression additions("^(新增|添加|增加)");

// Its lines always fit, however wide the dialog becomes.
class Note : public ShownText {
public:
    explicit Note(const QString &text) : ShownText(text, "caption") { setWordWrap(true); }

protected:
    void resizeEvent(QResizeEvent *) override { setMinimumHeight(heightForWidth(width())); }
};

bool TakesTyping(QWidget &field)
{
    const auto *line = qobject_cast<QLineEdit *>(&field);
    return field.isEnabled() && (!line || !line->isReadOnly() || dynamic_cast<PickEdit *>(&field));
}

// What is to be typed anew is selected, also where the cursor stood already.
void ReturnTo(QWidget &field)
{
    field.setFocus(Qt::TabFocusReason);
    if (auto *line = qobject_cast<QLineEdit *>(&field)) line->selectAll();
}

} // namespace

EditDialog::EditDialog(const QString &title, const QString &group, const QString &mainButton,
                       const QString &cancelButton)
    : TFbaseform(title), groups_(new QVBoxLayout), sides_(new QHBoxLayout)
{
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(24, 18, 24, 20);
    all->setSpacing(18);
    all->setSizeConstraint(QLayout::SetMinimumSize);
    groups_->setSpacing(14);
    sides_->setSpacing(24);
    sides_->addLayout(groups_, 1);
    all->addLayout(sides_, 1);

    bar_ = AddButtonRow(all);
    main_ = AddMainButton(bar_, mainButton, [this] { Save(); });
    cancel_ = AddCancelButton(bar_, cancelButton);
    AddGroup(group);
}

std::optional<QString> EditDialog::Run()
{
    isOpened_ = false;
    if (IsTouchScreen()) AddKeypad();
    grab({0, 0, 1, 1}); // lays the notes out: a dialog that grows once it is shown can jump into the corner
    return exec() == Accepted || !key_.isEmpty() ? std::optional(key_) : std::nullopt;
}

// For numbers and passwords.
void EditDialog::AddKeypad()
{
    QList<QLineEdit *> typed;
    for (QWidget *field : fields_) {
        auto *line = qobject_cast<QLineEdit *>(field);
        if (line && TakesTyping(*line) &&
            (dynamic_cast<NumberField *>(line) || line->echoMode() == QLineEdit::Password))
            typed << line;
    }
    if (typed.isEmpty()) return;
    auto *keys = new Keypad(Keypad::Calculator);
    keys->FollowFocus(typed);
    sides_->addWidget(keys, 0, Qt::AlignBottom);
}

QGroupBox *EditDialog::AddGroup(const QString &caption)
{
    auto *group = new QGroupBox(caption);
    groups_->addWidget(group);
    columns_ = new QHBoxLayout(group);
    columns_->setSpacing(24);
    NextColumn();
    return group;
}

void EditDialog::NextColumn()
{
    auto *column = new QVBoxLayout;
    columns_->addLayout(column, 1);
    rows_ = new QGridLayout;
    rows_->setHorizontalSpacing(8);
    rows_->setVerticalSpacing(10);
    rows_->setColumnStretch(1, 1);
    rows_->setColumnMinimumWidth(1, 240);
    column->addLayout(rows_);
    column->addStretch();
}

void EditDialog::SetFieldKeys(bool walk)
{
    fieldKeys_ = walk;
    main_->setDefault(walk);
    main_->setProperty("role", "main");
}

void EditDialog::CannotBeUndone()
{
    main_->setDefault(false);
    main_->setProperty("role", "irreversible");
    cancel_->setFocus();
}

void EditDialog::PlaceField(const QString &caption, QWidget *field)
{
    lines_[field] = AddRow(rows_, caption, field);
    LeadKeysTo(field);
}

void EditDialog::PlaceBeside(QWidget *field, QWidget *next)
{
    QHBoxLayout *line = lines_.at(field);
    line->addWidget(next, next->sizePolicy().horizontalPolicy() == QSizePolicy::Fixed ? 0 : 1);
    lines_[next] = line;
    LeadKeysTo(next);
}

void EditDialog::LeadKeysTo(QWidget *field)
{
    if (field->focusPolicy() == Qt::NoFocus) return;
    fields_.push_back(field);
    auto *number = dynamic_cast<NumberField *>(field);
    if (number && number->GetMinus() == NumberField::Minus::Refused)
        number->SetMinus(NumberField::Minus::RefusedOnSaving);
    if (fieldKeys_ && !qobject_cast<QAbstractScrollArea *>(field)) WalkWithKeys(field);
}

QPushButton *EditDialog::AddButtonBeside(QWidget *field, const QString &caption, std::function<void()> action)
{
    QPushButton *button = AddButton(lines_.at(field), caption, std::move(action));
    button->setFocusPolicy(Qt::NoFocus); // the way through the fields doesn't lead over it
    return button;
}

void EditDialog::AddTextBeside(QWidget *field, const QString &text)
{
    auto *beside = new ShownText(text);
    beside->setWordWrap(text.contains('\n'));
    lines_.at(field)->addWidget(beside);
}

QLabel *EditDialog::CaptionOf(QWidget *field)
{
    const auto labels = findChildren<QLabel *>();
    return *std::ranges::find(labels, field, &QLabel::buddy);
}

void EditDialog::SetCaption(QWidget *field, const QString &caption) { CaptionOf(field)->setText(caption); }

void EditDialog::SetShown(QWidget *field, bool isShown)
{
    CaptionOf(field)->setVisible(isShown);
    const QHBoxLayout *line = lines_.at(field);
    for (int i = 0; i < line->count(); ++i)
        if (QWidget *beside = line->itemAt(i)->widget()) beside->setVisible(isShown);
}

void EditDialog::AddNote(const QString &text) { AddWide(new Note(text)); }

void EditDialog::AddWide(QWidget *widget) { rows_->addWidget(widget, rows_->rowCount(), 0, 1, 2); }

void EditDialog::AddBelow(QWidget *widget) { groups_->addWidget(widget, 1); }

void EditDialog::Check(QWidget *field, std::function<bool()> holds, const QString &text)
{
    conditions_.push_back({field, std::move(holds), text, false});
}

void EditDialog::Ask(QWidget *field, std::function<bool()> holds, const QString &question)
{
    conditions_.push_back({field, std::move(holds), question, true});
}

void EditDialog::AskUnlikely(std::function<std::vector<Unlikely>()> find)
{
    Check(nullptr, [find = std::move(find)] {
        std::vector<Unlikely> found = find();
        std::erase_if(found, [](const Unlikely &one) { return one.text.isEmpty(); });
        if (found.empty()) return true;
        QString question;
        for (const Unlikely &one : found) question += one.text + "<br>";
        if (ShowUnlikelyBox(question + "确定这样保存吗？") == BoxAnswer::Confirmed) return true;
        ReturnTo(*found.front().field);
        return false;
    });
}

void EditDialog::OnSave(std::function<QString()> save) { save_ = std::move(save); }

void EditDialog::OfferMore(const QString &caption, std::function<void()> next)
{
    bar_->insertWidget(0, more_ = new TickEdit(caption, false));
    LeaveOutOfLog(*more_);
    next_ = std::move(next);
}

bool EditDialog::TakeWhatIsTyped()
{
    for (QWidget *widget = focusWidget(); widget; widget = widget->parentWidget())
        if (auto *list = dynamic_cast<HoldsTyping *>(widget)) return list->TakeTyped();
    return true;
}

bool EditDialog::HoldsNoWrongMinus()
{
    for (QWidget *field : fields_) {
        const auto *number = dynamic_cast<NumberField *>(field);
        if (!number || !number->HasWrongMinus() || number->isReadOnly() || !number->isEnabled() ||
            !number->isVisibleTo(this))
            continue;
        ShowMessageBox(NumberField::noMinus);
        ReturnTo(*field);
        return false;
    }
    return true;
}

void EditDialog::Save()
{
    if (!TakeWhatIsTyped()) return;
    for (const Condition &condition : conditions_) {
        if (condition.holds()) continue;
        if (condition.mayBeConfirmed && ShowConfirmBox(condition.text) == BoxAnswer::Confirmed) continue;
        if (!condition.mayBeConfirmed && !condition.text.isEmpty()) ShowMessageBox(condition.text);
        if (condition.field) ReturnTo(*condition.field);
        return;
    }
    if (!HoldsNoWrongMinus()) return;
    {
        const SettingLog log(KindInLog(), TextForLog());
        key_ = save_();
    }
    if (!more_ || !more_->Value()) return accept();
    next_();
    Remember();
}

void EditDialog::Remember()
{
    shown_ = Contents();
    if (!isToldByRule_) shownFields_ = ReadFields(*this);
}

bool EditDialog::IsName(const ShownField &field) const
{
    return std::ranges::find_first_of(field.widgets, names_) != field.widgets.end();
}

// Some titles say "添加" also while a row is changed.
bool EditDialog::IsOfNewRow() const
{
    return window()->windowTitle().contains(additions) &&
           std::ranges::any_of(shownFields_,
                               [this](const ShownField &field) { return IsName(field) && field.lines.isEmpty(); });
}

QString EditDialog::KindInLog() const
{
    const QString title = window()->windowTitle().trimmed();
    return IsOfNewRow() || title.startsWith("修改") ? title : "修改" + QString(title).remove(additions);
}

// The row is named as it was before, and by the facts that stand above its fields.
QString EditDialog::TextForLog() const
{
    if (isToldByRule_) return {};
    const ShownFields now = ReadFields(*this);
    if (IsOfNewRow()) return AllText(now);
    ShownFields names = shownFields_;
    std::erase_if(names, [&](const ShownField &field) {
        const auto same = std::ranges::find(now, field.caption, &ShownField::caption);
        const bool isStill = same != now.end() && same->lines == field.lines;
        return !isStill || !(field.widgets.empty() || IsName(field));
    });
    return ChangesText(shownFields_, now, AllText(names));
}

QVariantList EditDialog::Contents() const
{
    QVariantList contents;
    for (const QWidget *field : fields_) contents << field->metaObject()->userProperty().read(field);
    return contents;
}

void EditDialog::showEvent(QShowEvent *event)
{
    TFbaseform::showEvent(event);
    if (event->spontaneous() || fields_.empty()) return;
    if (names_.empty()) // the first text does it
        if (const auto text = std::ranges::find_if(fields_,
                                                   [](QWidget *field) { return dynamic_cast<TextEdit *>(field); });
            text != fields_.end())
            names_.push_back(*text);
    if (!std::exchange(isOpened_, true)) Remember(); // a tab is shown each time somebody comes back to it
    setTabOrder(previousInFocusChain(), main_);      // the buttons were made first, and stand last
    setTabOrder(main_, cancel_);
    for (QWidget *field : fields_) // Enter and Tab pass over what only shows something
        if (field->isEnabled() && !TakesTyping(*field)) field->setFocusPolicy(Qt::ClickFocus);
    const auto first = std::ranges::find_if(
        fields_, [this](QWidget *field) { return TakesTyping(*field) && field->isVisibleTo(this); });
    if (first != fields_.end()) (*first)->setFocus(Qt::TabFocusReason);
}
