#include "ui/touch/keypad.h"

#include <QApplication>
#include <QGridLayout>
#include <QKeyEvent>
#include <QPushButton>

namespace {

constexpr QChar backspace = u'\b', clearAll = u'\f';
constexpr QSize calculatorKey{83, 72};
constexpr int gap = 8;

QStringList RowsOf(Keypad::Layout layout)
{
    switch (layout) {
    case Keypad::Calculator: return {"789", "456", "123", "0.\b"};
    case Keypad::Wide: return {"6789", "2345", "01.\b"};
    default: return {"1234567890", "QWERTYUIOP", "ASDFGHJKL\b", "ZXCVBNM"};
    }
}

} // namespace

Keypad::Keypad(Layout layout, QLineEdit *target) : keys_(new QGridLayout(this))
{
    keys_->setContentsMargins(0, 0, 0, 0);
    keys_->setSpacing(gap);
    const QStringList rows = RowsOf(layout);
    for (int row = 0; row < rows.size(); ++row)
        for (int column = 0; column < rows[row].size(); ++column) {
            QPushButton *key = AddKey(rows[row][column], row, column);
            if (rows[row][column] == '.') point_ = key;
        }
    if (layout == Letters) AddKey(clearAll, 3, 7, 3);
    if (layout == Calculator) {
        clear_ = AddKey(clearAll, 3, 1);
        setFixedSize(3 * calculatorKey.width() + 2 * gap, 4 * calculatorKey.height() + 3 * gap);
    }
    SetTarget(target);
}

// Not a command: however fast the taps come, each of them counts.
QPushButton *Keypad::AddKey(QChar character, int row, int column, int columns)
{
    const bool isWord = character == backspace || character == clearAll;
    auto *key = new QPushButton(character);
    if (isWord) key->setText(character == backspace ? "退格" : "清除");
    key->setProperty("role", "key");
    key->setProperty("word", isWord);
    key->setFocusPolicy(Qt::NoFocus);
    key->setAutoDefault(false);
    key->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    connect(key, &QPushButton::clicked, this, [=, this] { Type(character); });
    keys_->addWidget(key, row, column, 1, columns);
    return key;
}

bool Keypad::TakesAmounts(const QLineEdit &field) { return field.inputMethodHints() & Qt::ImhFormattedNumbersOnly; }

void Keypad::SetTarget(QLineEdit *field)
{
    target_ = field;
    if (!clear_) return;
    const bool isAmount = field && TakesAmounts(*field);
    point_->setVisible(isAmount);
    clear_->setHidden(isAmount);
}

void Keypad::FollowFocus(const QList<QLineEdit *> &fields)
{
    for (QLineEdit *field : fields) field->installEventFilter(this);
    SetTarget(fields.value(0));
}

bool Keypad::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() == QEvent::FocusIn) SetTarget(static_cast<QLineEdit *>(watched));
    if (event->type() == QEvent::MouseButtonRelease) static_cast<QLineEdit *>(watched)->selectAll(); // no finger places a cursor
    return false;
}

void Keypad::Type(QChar character)
{
    if (!target_ || !target_->isEnabled() || target_->isReadOnly()) return;
    if (character == clearAll) {
        target_->selectAll();
        target_->del();
        return;
    }
    if (TakesAmounts(*target_) && target_->window()->focusWidget() != target_) target_->selectAll(); // a new amount begins
    const bool deletes = character == backspace;
    if (deletes && target_->hasSelectedText()) target_->del(); // and the character before it, too
    target_->setFocus();
    QKeyEvent press(QEvent::KeyPress, deletes ? int(Qt::Key_Backspace) : character.unicode(), Qt::NoModifier,
                    deletes ? QString() : QString(character));
    QApplication::sendEvent(target_, &press);
}
