#include "ui/forms/early_keys.h"

#include <QApplication>
#include <QPushButton>
#include <qpa/qwindowsysteminterface_p.h>

namespace {

using Arrival = QWindowSystemInterfacePrivate;

class EarlyKeys : public QWindowSystemEventHandler {
public:
    bool sendEvent(Arrival::WindowSystemEvent *event) override
    {
        if (event->type == Arrival::Key) HandOn(static_cast<Arrival::KeyEvent *>(event)->window);
        return QWindowSystemEventHandler::sendEvent(event);
    }

private:
    static void HandOn(QPointer<QWindow> &window)
    {
        QWidget *opening = QApplication::activeModalWidget();
        QWindow *itsWindow = opening ? opening->windowHandle() : nullptr;
        if (!window || !itsWindow || window == itsWindow || itsWindow->isAncestorOf(window, QWindow::IncludeTransients))
            return;
        if (qobject_cast<QPushButton *>(opening->focusWidget())) return; // nobody answers a question unread
        QApplication::setActiveWindow(opening);                          // so that its shortcuts work, too
        window = itsWindow;
    }
};

} // namespace

void CatchEarlyKeys()
{
    static EarlyKeys theOne;
    Arrival::installWindowSystemEventHandler(&theOne);
}
