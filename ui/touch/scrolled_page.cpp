/*
 * Turns a dialog that is too big for the screen into a full-screen one, after it has been laid
 * out. ScrollIfLargerThan takes a last row of buttons out of the layout, hands the rest to a new
 * widget inside a ScrolledPage and sets the row below it. The page then listens to the
 * application's focus changes.
 */
#include "ui/touch/scrolled_page.h"

#include <QApplication>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

// The dialog's last row, if it has its buttons.
QLayout *TakeButtons(QLayout &rows)
{
    QLayout *last = rows.itemAt(rows.count() - 1)->layout();
    if (!last || last->isEmpty() || !qobject_cast<QPushButton *>(last->itemAt(last->count() - 1)->widget()))
        return nullptr;
    rows.removeItem(last);
    last->setParent(nullptr);
    return last;
}

} // namespace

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
    // Each dimension counts alone: 900 × 800 in a room of 1024 × 768 is cut to 900 × 768, differs
    // and goes on.
    if (least.boundedTo(room) == least) return;
    QWidget *focus = dialog.focusWidget();
    QMargins margins = dialog.layout()->contentsMargins();
    QLayout *buttons = TakeButtons(*dialog.layout());
    auto *page = new QWidget;
    // This takes the layout from the dialog, which must have none before the next line can give it
    // another.
    page->setLayout(dialog.layout());
    auto *all = new QVBoxLayout(&dialog);
    all->setContentsMargins(0, 0, 0, 0);
    all->addWidget(new ScrolledPage(page));
    if (buttons) {
        margins.setTop(0);
        buttons->setContentsMargins(margins);
        all->addLayout(buttons);
    }
    if (focus) focus->setFocus();
    dialog.setMinimumSize(0, 0);
    dialog.setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    dialog.setWindowState(Qt::WindowFullScreen);
}
