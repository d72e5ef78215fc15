/*
 * Has the caller's `fill` build a menu, then opens it without waiting. The menu deletes itself
 * after closing, so nothing may hold on to it or its entries.
 */
#include "ui/forms/popup_menu.h"

#include "ui/forms/commands.h"

#include <QAbstractScrollArea>

QAction *PopupMenu::Add(const QString &caption, std::function<void()> action, bool isEnabled)
{
    QAction *entry = addAction(caption);
    entry->setEnabled(isEnabled);
    OnCommand(entry, std::move(action));
    return entry;
}

// A single & would mark the next letter as a shortcut. No action is tied to the entry.
void PopupMenu::AddText(const QString &text) { addAction(QString(text).replace('&', "&&")); }

PopupMenu &PopupMenu::AddMenu(const QString &caption)
{
    auto *below = new PopupMenu(caption, this);
    addMenu(below);
    return *below;
}

void ShowPopupMenu(QWidget &owner, const QPoint &place, const PopupMenu::Fill &fill)
{
    // Owned here until it opens, so it also goes when `fill` throws or adds nothing.
    auto menu = std::make_unique<PopupMenu>(&owner);
    fill(*menu);
    if (menu->isEmpty()) return;
    // Not deleted at once, as the menu is still at work when it reports that it hides.
    QObject::connect(menu.get(), &QMenu::aboutToHide, menu.get(), &QObject::deleteLater);
    menu.release()->popup(place);
}

void ShowMenuBelow(QWidget &button, const PopupMenu::Fill &fill)
{
    ShowPopupMenu(button, button.mapToGlobal(button.rect().bottomLeft()), fill);
}

void OfferMenu(QWidget &widget, PopupMenu::Fill fill)
{
    widget.setContextMenuPolicy(Qt::CustomContextMenu);
    QObject::connect(&widget, &QWidget::customContextMenuRequested, &widget,
                     [&widget, fill = std::move(fill)](const QPoint &point) {
                         if (IsCommandRunning()) return;
                         const auto *scrolled = qobject_cast<QAbstractScrollArea *>(&widget);
                         // A scroll area counts the point from its viewport, not from its frame.
                         const QPoint place = (scrolled ? scrolled->viewport() : &widget)->mapToGlobal(point);
                         ShowErrorsOf([&] { ShowPopupMenu(widget, place, fill); });
                     });
}
