/*
 * Turns taps on buttons into key events for one field. The constructor lays out the keys from the
 * strings of RowsOf, and each one hands its character to Press, which puts the keys away, switches
 * the case or types. SetTarget decides where the typing goes; FollowFocus calls it whenever one of
 * its fields gets the focus. The keys themselves never take the focus, so the field keeps it.
 */
#include "ui/touch/keypad.h"

#include <QApplication>
#include <QGridLayout>
#include <QKeyEvent>
#include <QPushButton>

namespace {

// Control characters name the keys that have no sign of their own, so that a layout can be written
// as plain strings.
constexpr QChar backspace = u'\b', clearAll = u'\f', enter = u'\r', otherCase = u'\t', putAway = u'\v';
const QMap<QChar, QString> words = {{backspace, "退格"},   {clearAll, "清除"}, {enter, "回车"},
                                    {otherCase, "大小写"}, {putAway, "收起"},  {' ', "空格"}};
constexpr char served[] = "hasKeypad";
constexpr QSize calculatorKey{83, 72};
constexpr int gap = 8;

QStringList RowsOf(Keypad::Layout layout)
{
    switch (layout) {
    case Keypad::Calculator: return {"789", "456", "123", "0.\b"};
    case Keypad::Text: return {"1234567890-\b", "QWERTYUIOP/\f", "ASDFGHJKL:.\r", "\tZXCVBNM_@ \v"};
    default: return {"1234567890", "QWERTYUIOP", "ASDFGHJKL\b", "ZXCVBNM"};
    }
}

} // namespace

Keypad::Keypad(Layout layout, QWidget *target)
    : keys_(new QGridLayout(this)), hasLetters_(layout == Letters || layout == Text)
{
    keys_->setContentsMargins(0, 0, 0, 0);
    keys_->setSpacing(gap);
    const QStringList rows = RowsOf(layout);
    for (int row = 0; row < rows.size(); ++row)
        for (int column = 0; column < rows[row].size(); ++column) {
            QPushButton *key = AddKey(rows[row][column], row, column);
            if (rows[row][column] == '.') point_ = key;
        }
    // ZXCVBNM fills columns 0 to 6 of ten, which leaves three for this key.
    if (layout == Letters) AddKey(clearAll, 3, 7, 3);
    if (layout == Calculator) {
        // In the same cell as the point. SetTarget shows one of the two and hides the other.
        clear_ = AddKey(clearAll, 3, 1);
        setFixedSize(3 * calculatorKey.width() + 2 * gap, 4 * calculatorKey.height() + 3 * gap);
    }
    // FollowFocus would mark the field as served. With Text, which ScreenKeyboard makes anew for a
    // tap, the field would then get no keys the next time.
    if (auto *line = qobject_cast<QLineEdit *>(target); line && layout != Text) FollowFocus({line});
    else SetTarget(target);
}

void Keypad::FillItsPlace()
{
    setProperty("role", "filling");
    setMinimumSize(0, 0);
    setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
}

// Not a command: however fast the taps come, each of them counts.
QPushButton *Keypad::AddKey(QChar character, int row, int column, int columns)
{
    auto *key = new QPushButton(words.value(character, character));
    key->setProperty("role", "key");
    key->setProperty("word", words.contains(character));
    key->setFocusPolicy(Qt::NoFocus);
    key->setAutoDefault(false);
    key->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    connect(key, &QPushButton::clicked, this, [=, this] { Press(character); });
    keys_->addWidget(key, row, column, 1, columns);
    return key;
}

bool Keypad::TakesAmounts(const QWidget &field) { return field.inputMethodHints() & Qt::ImhFormattedNumbersOnly; }

bool Keypad::TakesNumbers(const QWidget &field)
{
    return TakesAmounts(field) || field.inputMethodHints() & Qt::ImhDigitsOnly;
}

bool Keypad::Serves(const QWidget &field) { return field.property(served).toBool(); }

void Keypad::SetTarget(QWidget *field)
{
    target_ = field;
    // Only a calculator has this key, and with it a point to exchange it for.
    if (!clear_) return;
    const bool isAmount = field && TakesAmounts(*field);
    point_->setVisible(isAmount);
    clear_->setHidden(isAmount);
}

void Keypad::FollowFocus(const QList<QLineEdit *> &fields)
{
    for (QLineEdit *field : fields) {
        field->installEventFilter(this);
        field->setProperty(served, hasLetters_ || TakesNumbers(*field)); // a name, or a password, needs letters too
    }
    SetTarget(fields.value(0));
}

bool Keypad::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() == QEvent::FocusIn) SetTarget(static_cast<QLineEdit *>(watched));
    if (event->type() == QEvent::MouseButtonRelease)
        static_cast<QLineEdit *>(watched)->selectAll(); // no finger places a cursor
    return false;
}

void Keypad::Press(QChar character)
{
    if (character == putAway) onPutAway();
    else if (character == otherCase) SwitchCase();
    else Type(isSmall_ ? character.toLower() : character);
}

void Keypad::SwitchCase()
{
    isSmall_ = !isSmall_;
    // This changes the captions only. A key goes on sending its capital, which Press turns small.
    for (QPushButton *key : findChildren<QPushButton *>())
        key->setText(isSmall_ ? key->text().toLower() : key->text().toUpper());
}

void Keypad::Type(QChar character)
{
    if (!target_ || !target_->isEnabled()) return;
    if (auto *line = qobject_cast<QLineEdit *>(target_)) {
        if (line->isReadOnly()) return;
        // The first key replaces a number that isn't being typed in yet: where 12.50 stands, 7
        // leaves 7 and not 12.507.
        const bool beginsNumber = TakesNumbers(*line) && line->window()->focusWidget() != line;
        if (character == clearAll || beginsNumber) line->selectAll();
        if (line->hasSelectedText() && (character == clearAll || character == backspace))
            line->del(); // backspace takes one more
    }
    // Clearing is done by now. It sends no key and doesn't move the focus, and a target that is no
    // line edit stays as it is.
    if (character == clearAll) return;
    target_->setFocus();
    // Qt numbers the letter keys by their capitals, so "a" and "A" are both 65 here; the case goes
    // along in the text of the event.
    int key = character.toUpper().unicode();
    if (character == backspace) key = Qt::Key_Backspace;
    if (character == enter) key = Qt::Key_Return;
    QKeyEvent press(QEvent::KeyPress, key, Qt::NoModifier, character.isPrint() ? QString(character) : QString());
    // An event sent directly doesn't find its way to the focus proxy by itself, as the line of an
    // editable combo box needs it.
    QApplication::sendEvent(target_->focusProxy() ? target_->focusProxy() : target_.data(), &press);
}
