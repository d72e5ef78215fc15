#pragma once

#include "ui/lists/field_keys.h"

#include <QString>

#include <functional>
#include <vector>

class PopupMenu;
class QWidget;

namespace stockroom {

// What a button does, and the entry of the same name in a list's pop-up menu. Without a caption it is a line in that
// menu.
struct Command {
    QString caption = {}; // a key in brackets, "添加(F2)", stands on the button only
    QString icon = {};
    std::function<void()> run = {};
};
using Commands = std::vector<Command>;

void AddToMenu(PopupMenu &menu, const Commands &commands);
void OfferCommands(QWidget &list, const Commands &commands);

// Gives the field the focus and throws these words.
[[noreturn]] void RefuseAt(QWidget *field, const QString &why);
bool IsConfirmed(const QString &question);
bool IsCautionConfirmed(const QString &question); // before what can't be undone

} // namespace stockroom
