#pragma once

#include "dbwarden/instance.h"
#include "ui/program/tray_window.h"

#include <QCheckBox>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QPushButton>

// Runs the database engine from the tray. The engine comes up with the window, without anybody's doing.
class TForm1 : public TrayWindow {
public:
    TForm1();

    void Open();                                // in the tray; on a desktop without one, on the screen
    void Answer(const QStringList &laterStart); // of a program that needs the engine, or of this one by hand

private:
    void MakePage();
    void ShowState();
    void ShowLog(const QString &lastLine = {});
    int EnteredPort() const;
    void BitBtn1Click();
    void BitBtn2Click();
    bool MayStop() const; // asks while operators are at work
    void BitBtn3Click();
    void BitBtn4Click();
    void CheckBox1Click();
    void N2Click();

    Instance instance_;
    QLabel *state_;
    QPlainTextEdit *Memo1;
    QLineEdit *cxCurrencyEdit1;
    QPushButton *BitBtn1, *BitBtn2, *BitBtn3, *BitBtn4;
    QCheckBox *CheckBox1;
};
