#pragma once

#include "core/money.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QTime>
#include <QTimeEdit>

// The fields of edit dialogs. Value() is what counts, also while somebody is still typing; texts come trimmed.

class TextEdit : public QLineEdit {
public:
    explicit TextEdit(const QString &value = {}, int mostCharacters = 32767);
    QString Value() const { return text().trimmed(); }
};

class MemoEdit : public QPlainTextEdit { // several lines; Enter starts a new one
public:
    explicit MemoEdit(const QString &value = {});
    QString Value() const { return toPlainText().trimmed(); }
};

class NumberEdit : public QLineEdit {
public:
    explicit NumberEdit(int value = 0);
    int Value() const;
};

class TimeEdit : public QTimeEdit { // a time of day, "HH:mm"
public:
    explicit TimeEdit(const QString &value);
    QString Value() const { return time().toString("HH:mm"); }
};

// One entry of a drop-down list: what the operator reads and what is stored.
struct Option {
    QString code;
    QString name;
};

class ChoiceEdit : public QComboBox {
public:
    // A code that isn't offered (any more) leaves the list without a choice.
    explicit ChoiceEdit(const std::vector<Option> &options, const QString &code = {});
    void SetOptions(const std::vector<Option> &options);
    void SetValue(const QString &code);
    QString Value() const; // code of the choice; "" without one
};

class TickEdit : public QCheckBox {
public:
    TickEdit(const QString &caption, bool value);
    bool Value() const { return isChecked(); }
};
