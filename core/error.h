#pragma once

#include <QString>

#include <stdexcept>

// What went wrong, in words for the operator. A handler shows the text; nothing else needs to know it.
class Error : public std::runtime_error {
public:
    explicit Error(const QString &text) : std::runtime_error(text.toStdString()), text_(text) {}
    QString Text() const { return text_; }

private:
    QString text_;
};
