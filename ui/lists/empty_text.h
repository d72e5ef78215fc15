#pragma once

class QString;
class QWidget;

// Tells on an empty list what would be here.
void PaintEmptyText(QWidget &list, const QString &text);
