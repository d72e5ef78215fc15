#pragma once

#include <QKeySequence>

#include <functional>

class QAbstractButton;
class QAction;
class QWidget;

// One press, one effect: while an action runs, further presses in the same window are ignored, also those that come out
// of the queue afterwards. An action calls functions, it doesn't click buttons; pop-up menus come from popup_menu.h.
void RunCommand(const std::function<void()> &action);
bool IsCommandRunning(); // in the window that takes keys now

// For what isn't a press (a changed choice, a timer). Here as in a command, an error becomes a message box:
// no exception crosses into Qt.
void ShowErrorsOf(const std::function<void()> &action);

// Gets the text of each error first. True: the operator has been told, and what can be done about it is done.
void RemedyErrorsWith(std::function<bool(const QString &text)> remedy);

void OnClick(QAbstractButton *button, std::function<void()> action);
void OnCommand(QAction *entry, std::function<void()> action);
void OnKey(QWidget *window, const QKeySequence &key, std::function<void()> action); // anywhere in that window
void PressWith(const QKeySequence &key, QAbstractButton *button);                   // anywhere in the button's window
