#pragma once

#include <QLineEdit>
#include <QPointer>

class QGridLayout;
class QPushButton;

// Keys on the screen. They type into one field as a keyboard would, so its own rules hold.
class Keypad : public QWidget {
public:
    enum Layout {
        Calculator, // 7 8 9 / 4 5 6 / 1 2 3 / 0, backspace, and "." for an amount, else a key that clears
        Wide,       // 6 7 8 9 / 2 3 4 5 / 0 1 . backspace
        Letters,    // digits and capitals
    };
    explicit Keypad(Layout layout, QLineEdit *target = nullptr);

    void SetTarget(QLineEdit *field);
    void FollowFocus(const QList<QLineEdit *> &fields); // the one that was entered last; until then the first. A tap selects its text

    static bool TakesAmounts(const QLineEdit &field);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QPushButton *AddKey(QChar character, int row, int column, int columns = 1);
    void Type(QChar character);

    QGridLayout *keys_;
    QPointer<QLineEdit> target_;
    QPushButton *point_ = nullptr, *clear_ = nullptr; // of a calculator, in one place
};
