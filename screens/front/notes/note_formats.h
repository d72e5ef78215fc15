/*
 * Declares the row of format controls: a choice goes at once to the function given to the
 * constructor, and Value gives the whole format for text still to come.
 */
#pragma once

#include "core/settings.h"

#include <QTextCharFormat>
#include <QWidget>

class ChoiceEdit;
class QToolButton;

// The notes pad's choice of font, size, colour and style. The first three are remembered.
class NoteFormats : public QWidget {
public:
    explicit NoteFormats(std::function<void(const QTextCharFormat &change)> apply);

    QTextCharFormat Value() const;

private:
    // Value runs through these numbers from 0 to Underline, so Underline has to stay last.
    enum class Aspect { Font, Size, Colour, Bold, Italic, Underline };

    ChoiceEdit *AddList(Aspect aspect, ChoiceEdit *list, const QString &caption, const QString &hint, const char *key);
    QToolButton *AddStyle(Aspect aspect, const QString &icon, const QString &hint, const char *key);
    QTextCharFormat FormatOf(Aspect aspect) const;

    Settings file_{"sysini.ini"};
    std::function<void(const QTextCharFormat &)> apply_;
    ChoiceEdit *font_, *size_, *colour_;
    QToolButton *bold_, *italic_, *underline_;
};
