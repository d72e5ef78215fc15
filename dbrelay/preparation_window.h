#pragma once

#include "ui/forms/tfbaseform.h"

#include <QLabel>
#include <QProgressBar>
#include <QThread>
#include <QTimer>

#include <memory>

// Shows how the database is being prepared, and the outcome. After a success it goes by itself.
class PreparationWindow : public TFbaseform {
public:
    PreparationWindow();
    ~PreparationWindow() override; // what has begun is finished first

    std::function<void()> onReady;

private:
    void Begin();
    void ShowOutcome(const QString &title, const QString &text);
    void ShowReady(const QString &toDo);
    void ShowProblem(const QString &problem);

    QLabel *title_, *text_;
    QProgressBar *progress_;
    QPushButton *again_;
    QTimer progressDelay_; // a quick preparation shows no bar
    std::unique_ptr<QThread> work_;
};
