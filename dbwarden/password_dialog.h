#pragma once

#include "ui/forms/tfbaseform.h"

#include <QLineEdit>

// Asks for a new password of the server's login sa. It stays open after a change.
class TForm2 : public TFbaseform {
public:
    using Change = std::function<void(const QString &oldPassword, const QString &newPassword)>;
    TForm2(QWidget *parent, Change change);

private:
    QLineEdit *AddPassword(QGridLayout *rows, const QString &caption, const QString &name);
    void Button1Click();

    Change change_;
    QLineEdit *Edit1, *Edit2, *Edit3;
};
