#pragma once

#include <QLineEdit>

// What the fields for numbers share: only a number can be typed, with the input method off, and they are never
// stretched. A minus or a point that doesn't belong here isn't dropped silently: a box says so.
class NumberField : public QLineEdit {
public:
    enum class Minus {
        Refused,         // while it is typed
        RefusedOnSaving, // an EditDialog does it, after its own checks
        Allowed,
    };
    void SetMinus(Minus minus);
    Minus GetMinus() const { return minus_; }
    bool HasWrongMinus() const { return minus_ != Minus::Allowed && text().startsWith('-'); }
    virtual QString UsualText() const = 0; // of its value, however it was typed: "34" is "34.00"
    static inline const QString noMinus = "这里不能输入负数！";

    QSize sizeHint() const override;
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

protected:
    explicit NumberField(int decimals);
    void SetDecimals(int decimals); // that can be typed
    void keyPressEvent(QKeyEvent *event) override;

private:
    int decimals_;
    Minus minus_ = Minus::Refused;
};

QSize ShortFieldSize(const QWidget &field, QSize usual); // about 120 px wide, and more with larger letters
