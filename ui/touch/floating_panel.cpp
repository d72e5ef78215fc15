/*
 * Lays a frame over the foot of another widget in the same window and keeps it from leaving that
 * window at the left or top. Showing and hiding both go through SetShown, which also tells
 * onToggled. While the panel is shown and has a button of its own, it watches the presses of the
 * whole program.
 */
#include "ui/touch/floating_panel.h"

#include <QApplication>
#include <QLayout>

FloatingPanel::FloatingPanel(const char *name, QWidget &window, QLayout *content) : QFrame(&window)
{
    setObjectName(name);
    setProperty("role", "popup");
    setAttribute(Qt::WA_NoMousePropagation);
    content->setContentsMargins(8, 8, 8, 8);
    content->setSpacing(8);
    setLayout(content);
    hide();
}

void FloatingPanel::Toggle(const QWidget &over, Qt::Alignment corner)
{
    if (Dismiss()) return;
    ensurePolished();
    adjustSize();
    const QRect part(over.mapTo(parentWidget(), QPoint()), over.size());
    const int left = corner & Qt::AlignRight ? part.right() + 1 - width() : part.left();
    move(std::clamp(left, 0, std::max(0, parentWidget()->width() - width())),
         std::max(0, part.bottom() + 1 - height()));
    raise();
    SetShown(true);
}

bool FloatingPanel::Dismiss()
{
    if (isHidden()) return false;
    SetShown(false);
    return true;
}

void FloatingPanel::SetShown(bool isShown)
{
    setVisible(isShown);
    if (isShown && ownButton_) qApp->installEventFilter(this);
    else qApp->removeEventFilter(this);
    if (onToggled) onToggled(isShown);
}

void FloatingPanel::DismissOnTap(const QWidget &ownButton) { ownButton_ = &ownButton; }

bool FloatingPanel::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::MouseButtonPress || !watched->isWidgetType()) return false;
    const auto *pressed = static_cast<QWidget *>(watched);
    // A press on ownButton_ is left alone: if it hid the panel, a click that calls Toggle would
    // show it again at once.
    if (pressed != ownButton_ && !(isAncestorOf(pressed) && pressed->inherits("QAbstractButton"))) Dismiss();
    return false;
}
