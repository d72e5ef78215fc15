/*
 * Writes a wrapped, centred hint 24 pixels inside a widget, from within its paint event.
 */
#include "ui/lists/empty_text.h"

#include "ui/theme/palette.h"

#include <QPainter>

void PaintEmptyText(QWidget &list, const QString &text)
{
    QPainter painter(&list);
    painter.setPen(Colour::Caption);
    painter.drawText(list.rect().adjusted(24, 24, -24, -24), Qt::AlignCenter | Qt::TextWordWrap, text);
}
