#pragma once

#include "core/seen_row.h"
#include "ui/forms/number_field.h"
#include "ui/forms/option.h"
#include "ui/forms/shown_text.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDateEdit>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QTimeEdit>

#include <functional>
#include <optional>
#include <vector>

// The fields of edit dialogs. Value() is what counts, also while somebody is still typing; texts come trimmed.

// A name or a note. No more can be typed than its greatest length, but a longer stored text stays whole.
class TextEdit : public QLineEdit {
public:
    explicit TextEdit(const QString &value = {}, int mostCharacters = 100);
    QString Value() const { return text().trimmed(); }
    void SetValue(const QString &value);
    virtual bool TakesCodes() const { return false; } // from a card reader or barcode scanner

private:
    int mostCharacters_;
};

class CodeEdit : public TextEdit { // a code, a card or telephone number: the input method stays off
public:
    explicit CodeEdit(const QString &value = {}, int mostCharacters = 30) : TextEdit(value, mostCharacters) {}
    bool TakesCodes() const override { return true; }
    QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;
};

class SearchEdit : public TextEdit { // by a name, a code or whatever else fits
public:
    using TextEdit::TextEdit;
    bool TakesCodes() const override { return true; }
};

class MemoEdit : public QPlainTextEdit { // several lines; Enter starts a new one
public:
    explicit MemoEdit(const QString &value = {}, int mostCharacters = 2000);
    virtual bool TakesCodes() const { return false; }
    QString Value() const { return toPlainText().trimmed(); }
    QSize sizeHint() const override; // three lines

private:
    int mostCharacters_;
};

class NumberEdit : public NumberField { // a whole number from 0 on
public:
    explicit NumberEdit(int value = 0);
    int Value() const { return text().toInt(); } // nothing typed counts as 0
    void SetValue(int value) { setText(QString::number(value)); }
    QString UsualText() const override { return QString::number(Value()); }
};

class TimeEdit : public QTimeEdit { // a time of day, "HH:mm"
public:
    explicit TimeEdit(const QString &value);
    QString Value() const { return time().toString("HH:mm"); }
    QSize sizeHint() const override { return ShortFieldSize(*this, QTimeEdit::sizeHint()); }
};
QString ClockTime(); // now, "HH:mm"

class DateEdit : public QDateEdit { // a day, "yyyy-MM-dd", with a calendar
public:
    explicit DateEdit(const QString &value = {}); // without one: today
    QString Value() const { return date().toString("yyyy-MM-dd"); }
};

std::vector<Option> OptionsOf(const Rows &rows, const char *code, const char *name); // by the names of these columns

class ChoiceEdit : public QComboBox {
public:
    // A code that isn't offered (any more) leaves the list without a choice.
    explicit ChoiceEdit(const std::vector<Option> &options, const QString &code = {});
    QString Value() const { return currentData().toString(); } // code of the choice; "" without one
    SeenRow Chosen() const { return {Value(), currentData(idRole).toLongLong()}; }
    void SetValue(const QString &code) { setCurrentIndex(findData(code)); }
    void SetOptions(const std::vector<Option> &options); // the same code stays chosen while it is offered

    QSize sizeHint() const override; // a long name doesn't widen the window
    QSize minimumSizeHint() const override;

private:
    static constexpr int idRole = Qt::UserRole + 1;
};

class PickEdit : public QLineEdit { // chosen in a window of its own: a click, or any letter, opens it
public:
    PickEdit(const Option &value, std::function<std::optional<Option>()> pick);
    QString Value() const { return chosen_.code; }
    SeenRow Chosen() const { return chosen_; }
    void SetValue(const Option &value);

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;

private:
    void Pick();

    SeenRow chosen_;
    std::function<std::optional<Option>()> pick_;
};

class TickEdit : public QCheckBox {
public:
    TickEdit(const QString &caption, bool value) : QCheckBox(caption) { setChecked(value); }
    bool Value() const { return isChecked(); }
};
