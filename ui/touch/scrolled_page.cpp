#include "ui/touch/scrolled_page.h"

#include <QApplication>
#include <QVBoxLayout>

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
        if (page->isAncestorOf(field) && !QApplication::mouseButtons())
            ensureWidgetVisible(field); // nothing moves under a finger
    });
}

void ScrollIfLargerThan(QSize room, QWidget &dialog)
{
    if (!dialog.layout() || dialog.isFullScreen()) return;
    dialog.ensurePolished();
    const QSize least = dialog.minimumSizeHint();
    if (least.boundedTo(room) == least) return;
    auto *page = new QWidget;
    page->setLayout(dialog.layout());
    auto *all = new QVBoxLayout(&dialog);
    all->setContentsMargins(0, 0, 0, 0);
    all->addWidget(new ScrolledPage(page));
    dialog.setMinimumSize(0, 0);
    dialog.setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    dialog.setWindowState(Qt::WindowFullScreen);
}
