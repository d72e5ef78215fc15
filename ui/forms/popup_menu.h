#pragma once

#include <QMenu>

#include <functional>

// A pop-up menu is made anew each time it opens, so it offers what fits at that moment. Its entries run as commands.
class PopupMenu : public QMenu {
public:
    using Fill = std::function<void(PopupMenu &menu)>;
    using QMenu::QMenu;

    QAction *Add(const QString &caption, std::function<void()> action, bool isEnabled = true);
    void AddText(const QString &text); // only to be read
    PopupMenu &AddMenu(const QString &caption);
};

// Opens one at this place of the screen and returns at once. A menu without entries doesn't open.
void ShowPopupMenu(QWidget &owner, const QPoint &place, const PopupMenu::Fill &fill);
void ShowMenuBelow(QWidget &button, const PopupMenu::Fill &fill);
// A right click on the widget, or the menu key, opens one.
void OfferMenu(QWidget &widget, PopupMenu::Fill fill);
