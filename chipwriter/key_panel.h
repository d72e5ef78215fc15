#pragma once

#include "chipwriter/card_work.h"

#include <QGroupBox>

class QLineEdit;

// The key that a card has and the one that it gets.
class KeyPanel : public QGroupBox {
public:
    KeyPanel();

    TypedKeys Keys() const;
    void SetCurrentKey(const QString &key);
    void Expect(CardKind kind); // its length of keys, and the key of new cards

    // True without a problem; else the operator reads it and stands in the box.
    bool Accept(const std::optional<KeyProblem> &problem);
    void FocusOn(KeyBox box);
    QList<QWidget *> Fields() const;

private:
    QLineEdit *current_;
    QLineEdit *next_;
    QLineEdit *confirmed_;
};
