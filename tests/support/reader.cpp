/*
 * Sends a press and a release for each character and a closing Return to the focused window, with
 * made-up timestamps instead of real waiting.
 */
#include "tests/support/reader.h"

#include <QApplication>
#include <QKeyEvent>
#include <QWindow>

void ReadCode(const QString &code)
{
    constexpr int betweenReads = 2000, betweenKeys = 5; // milliseconds
    // The clock runs on from call to call, so a new code begins over 2 seconds after the last,
    // while presses within it lie 10 ms apart.
    static quint64 now = 0;
    now += betweenReads;
    for (const QChar sign : code + '\r') {
        const int key = sign == '\r' ? int(Qt::Key_Return) : sign.toUpper().unicode();
        for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
            QKeyEvent event(type, key, Qt::NoModifier, sign);
            event.setTimestamp(now += betweenKeys);
            QApplication::sendEvent(QGuiApplication::focusWindow(), &event);
        }
    }
    QApplication::processEvents();
}
