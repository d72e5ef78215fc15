#include "ui/touch/scrolled_page.h"

#include <QApplication>

ScrolledPage::ScrolledPage(QWidget *page)
{
    setProperty("role", "narrow");
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setWidgetResizable(true);
    setWidget(page);
    page->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false);
    connect(qApp, &QApplication::focusChanged, this, [=, this](QWidget *, QWidget *field) {
        if (page->isAncestorOf(field) && !QApplication::mouseButtons()) ensureWidgetVisible(field); // nothing moves under a finger
    });
}
