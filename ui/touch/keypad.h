#pragma once

#include <QLineEdit>
#include <QPointer>

#include <functional>

class QGridLayout;
class QPushButton;

// Keys on the screen. They type into one field as a keyboard would, so its own rules hold.
class Keypad : public QWidget {
public:
    enum Layout {
        Calculator, // 7 8 9 / 4 5 6 / 1 2 3 / 0, backspace, and "." for an amount, else a key that clears
        Letters,    // digits and capitals
        Text,       // small letters, some signs and Enter too; it comes and goes
    };
    explicit Keypad(Layout layout, QWidget *target = nullptr);

    void FillItsPlace(); // its keys are as large as there is room, not of their usual size
    void SetTarget(QWidget *field);
    // It writes into the one that was entered last; until then into the first. A tap selects its text.
    void FollowFocus(const QList<QLineEdit *> &fields);

    static bool TakesAmounts(const QWidget &field);
    static bool TakesNumbers(const QWidget &field); // amounts or whole ones
    static bool Serves(const QWidget &field);       // its own window has keys for it

    std::function<void()> onPutAway; // of Text

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QPushButton *AddKey(QChar character, int row, int column, int columns = 1);
    void Press(QChar character);
    void SwitchCase();
    void Type(QChar character);

    QGridLayout *keys_;
    const bool hasLetters_;
    QPointer<QWidget> target_;
    bool isSmall_ = false;
    QPushButton *point_ = nullptr, *clear_ = nullptr; // of a calculator, in one place
};
