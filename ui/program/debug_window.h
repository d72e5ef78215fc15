#pragma once

#include "ui/program/tdebuglog.h"

#include <QVariant>

class QPlainTextEdit;

// The hidden window with the program's debug log. It lives from the program's start to its end.
// Alt+O shows and hides it; Alt+P switches whether the log is saved at the end.
class TBaseDebug : public QObject {
public:
    explicit TBaseDebug(const QString &programTitle);
    ~TBaseDebug() override;

    void Log(const QVariant &value);
    void SaveLog(const QString &name) const; // DebugLog/ + time + name, beside the program

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void ShowOrHide();
    void SwitchAutoSave();

    QWidget window_;
    QPlainTextEdit *memo_;
    std::unique_ptr<TDebuglog> log_;
    bool autoSave_ = false;
};
