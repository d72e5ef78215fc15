#pragma once

#include <QKeySequence>

#include <functional>

class QAbstractButton;
class QAction;
class QWidget;

// One press, one effect: while an action runs, further presses of anything are ignored.
// An error that it throws becomes a message box; no exception crosses into Qt.
void RunCommand(const std::function<void()> &action);

void OnClick(QAbstractButton *button, std::function<void()> action);
void OnCommand(QAction *entry, std::function<void()> action);
void OnKey(QWidget *window, const QKeySequence &key, std::function<void()> action); // anywhere in that window
