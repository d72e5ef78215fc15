#include "ui/forms/edit_dialog.h"

#include "ui/forms/boxes.h"

#include <QAbstractItemView>
#include <QGridLayout>
#include <QGroupBox>

namespace {

// Its lines always fit, however wide the dialog becomes.
class Note : public ShownText {
public:
    explicit Note(const QString &text) : ShownText(text)
    {
        setProperty("role", "caption");
        setWordWrap(true);
    }

protected:
    void resizeEvent(QResizeEvent *) override { setMinimumHeight(heightForWidth(width())); }
};

} // namespace

EditDialog::EditDialog(const QString &title, const QString &group, const QString &mainButton)
    : TFbaseform(title), groups_(new QVBoxLayout), bar_(new QHBoxLayout)
{
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(24, 18, 24, 20);
    all->setSpacing(18);
    all->setSizeConstraint(QLayout::SetMinimumSize);
    groups_->setSpacing(14);
    all->addLayout(groups_, 1);
    all->addLayout(bar_);

    bar_->setSpacing(14);
    bar_->addStretch();
    main_ = AddMainButton(bar_, mainButton, [this] { Save(); });
    cancel_ = AddCancelButton(bar_);
    AddGroup(group);
}

std::optional<QString> EditDialog::Run() { return exec() == Accepted || !key_.isEmpty() ? std::optional(key_) : std::nullopt; }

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

void EditDialog::PlaceField(const QString &caption, QWidget *field)
{
    lines_[field] = AddRow(rows_, caption, field);
    LeadKeysTo(field);
}

void EditDialog::PlaceBeside(QWidget *field, QWidget *next)
{
    QHBoxLayout *line = lines_.at(field);
    line->addWidget(next, 1);
    lines_[next] = line;
    LeadKeysTo(next);
}

void EditDialog::LeadKeysTo(QWidget *field)
{
    if (field->focusPolicy() == Qt::NoFocus) return;
    if (!firstField_) firstField_ = field;
    lastField_ = field;
    if (fieldKeys_ && !qobject_cast<QAbstractScrollArea *>(field)) WalkWithKeys(field);
}

QPushButton *EditDialog::AddButtonBeside(QWidget *field, const QString &caption, std::function<void()> action)
{
    QPushButton *button = AddButton(lines_.at(field), caption, std::move(action));
    button->setFocusPolicy(Qt::NoFocus); // the way through the fields doesn't lead over it
    return button;
}

void EditDialog::AddTextBeside(QWidget *field, const QString &text) { lines_.at(field)->addWidget(new ShownText(text)); }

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

void EditDialog::OnSave(std::function<QString()> save) { save_ = std::move(save); }

void EditDialog::OfferMore(const QString &caption, std::function<void()> next)
{
    bar_->insertWidget(0, more_ = new TickEdit(caption, false));
    next_ = std::move(next);
}

// A cell of a list hands over what was typed when one goes elsewhere.
void EditDialog::TakeWhatIsTyped()
{
    for (QWidget *widget = focusWidget(); widget; widget = widget->parentWidget())
        if (qobject_cast<QAbstractItemView *>(widget)) return widget->setFocus();
}

void EditDialog::Save()
{
    TakeWhatIsTyped();
    for (const Condition &condition : conditions_) {
        if (condition.holds()) continue;
        if (condition.mayBeConfirmed && ShowConfirmBox(condition.text) == BoxAnswer::Confirmed) continue;
        if (!condition.mayBeConfirmed && !condition.text.isEmpty()) ShowMessageBox(condition.text);
        condition.field->setFocus(Qt::TabFocusReason); // selects what is to be typed anew
        return;
    }
    key_ = save_();
    if (more_ && more_->Value()) next_();
    else accept();
}

void EditDialog::showEvent(QShowEvent *event)
{
    TFbaseform::showEvent(event);
    if (event->spontaneous() || !firstField_) return;
    setTabOrder(lastField_, main_); // the buttons were made before the fields
    setTabOrder(main_, cancel_);
    firstField_->setFocus(Qt::TabFocusReason);
}
