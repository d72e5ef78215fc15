#pragma once

#include <QColor>

// The few colours of the suite, each with one meaning. The style sheet theme.qss has the same ones.
namespace Colour {
inline const QColor Title{0x00, 0x55, 0x9c};   // titles, links, the main button
inline const QColor Chosen{0xf8, 0x9c, 0x00};  // the chosen row, with dark text
inline const QColor Focus{0xeb, 0x84, 0x3c};   // where one types
inline const QColor Alarm{0xb3, 0x26, 0x1e};   // amounts due, totals, what can't be undone
inline const QColor Text{0x1f, 0x29, 0x33};
inline const QColor Caption{0x5b, 0x67, 0x76};
inline const QColor Window{0xf5, 0xf7, 0xfa};
inline const QColor Surface{0xff, 0xff, 0xff};
inline const QColor OddRow{0xf3, 0xef, 0xec};
inline const QColor Edge{0xc5, 0xcd, 0xd8};
} // namespace Colour
