/*
 * Lists due reminders in a frameless window at the lower left of the primary screen. Show adds the
 * new rows to those on display, plays a sound and starts closing_. When that runs out, FadeOut
 * starts fading_, and the end of the fade calls Withdraw, which hides the window and empties the
 * list. A mouse press stops closing_, and the window then stays until the button, the menu or a
 * double click fades it.
 */
#include "screens/front/reminders/tfremind.h"

#include "devices/speech.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/shown_text.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"

#include <QHeaderView>
#include <QScreen>
#include <QTableView>
#include <QToolButton>
#include <QWindow>

namespace {

// In milliseconds: a window that nobody touches begins to fade after 5 s and is gone after about
// 5.6 s.
constexpr int shownFor = 5000, fadesFor = 600;
constexpr QSize windowSize(460, 250);

} // namespace

TFremind::TFremind()
    : QFrame(nullptr, Qt::ToolTip | Qt::FramelessWindowHint),
      list_(new Grid({{"提醒内容", "tx_txnr"}, {"添加人", "tx_czy"}})), fading_(this, "windowOpacity")
{
    setObjectName("TFremind");
    setWindowTitle("信息提醒");
    setProperty("role", "popup");
    // Otherwise this window alone could keep the program running after the last real one was
    // closed.
    setAttribute(Qt::WA_QuitOnClose, false);
    setFixedSize(windowSize);

    auto *close = new QToolButton;
    close->setObjectName("close");
    close->setProperty("role", "small");
    close->setIcon(ThemeIcon("cross"));
    connect(close, &QToolButton::clicked, this, [this] { FadeOut(); });
    auto *head = new QHBoxLayout;
    head->addWidget(new ShownText(windowTitle(), "title"), 1);
    head->addWidget(close);
    auto *page = new QVBoxLayout(this);
    page->addLayout(head);
    page->addWidget(list_, 1);

    DrawGridIndicator(*list_);
    list_->LetOnlyRead();
    list_->View().setWordWrap(true);
    list_->View().setVerticalScrollMode(QAbstractItemView::ScrollPerPixel); // one text may be higher than the window
    list_->View().horizontalHeader()->hide();
    // The list's viewport gets the mouse events over the rows, so watching the frame alone would
    // miss those clicks.
    for (QWidget *part : {static_cast<QWidget *>(this), list_->View().viewport()}) part->installEventFilter(this);
    OfferMenu(*this, [this](PopupMenu &menu) {
        connect(menu.addAction("关闭提醒窗口"), &QAction::triggered, this, [this] { FadeOut(); });
    });

    connect(qApp, &QGuiApplication::focusWindowChanged, this, [this] { FollowDialog(); });
    closing_.setSingleShot(true);
    connect(&closing_, &QTimer::timeout, this, [this] { FadeOut(); });
    fading_.setDuration(fadesFor);
    // No start value is set, so a fade begins at the opacity the window has at that moment.
    fading_.setEndValue(0.0);
    connect(&fading_, &QPropertyAnimation::finished, this, [this] { Withdraw(); });
}

void TFremind::Show(const Rows &due)
{
    // Visible, with neither countdown nor fade running, means that somebody has clicked the window
    // to keep it. This must be read before Withdraw, which hides it and stops both.
    const bool isKept = isVisible() && !closing_.isActive() && fading_.state() == QAbstractAnimation::Stopped;
    Rows rows = Withdraw();
    // Rows on show come first and win over new ones with the same id: 4 and 7 shown, 7 and 9 due
    // gives 4, 7, 9.
    for (const Row &row : due)
        if (std::ranges::none_of(rows, [&](const Row &shown) { return shown.Id() == row.Id(); })) rows.push_back(row);
    list_->SetRows(std::move(rows));

    const QRect area = QGuiApplication::primaryScreen()->availableGeometry();
    move(area.left() + 1, area.top() + area.height() - height());
    // Creates the native window now; before that FollowDialog has no windowHandle to work on.
    create();
    FollowDialog();
    show();
    // With word wrap the height of a row depends on the column's width, so it is measured once the
    // window is shown.
    list_->View().resizeRowsToContents();
    PlayRecording("Msg");
    if (!isKept) closing_.start(shownFor);
}

Rows TFremind::Withdraw()
{
    closing_.stop();
    fading_.stop();
    hide();
    // A finished fade leaves the opacity at 0, and the next Show would bring up an invisible
    // window.
    setWindowOpacity(1);
    const Rows shown = list_->GetRows();
    list_->SetRows({});
    return shown;
}

// A dialog keeps the mouse from every window that isn't its own.
void TFremind::FollowDialog()
{
    const QWidget *dialog = QApplication::activeModalWidget();
    // Without an open dialog the transient parent is taken away again.
    if (windowHandle()) windowHandle()->setTransientParent(dialog ? dialog->windowHandle() : nullptr);
}

void TFremind::FadeOut()
{
    closing_.stop();
    fading_.start();
}

bool TFremind::eventFilter(QObject *, QEvent *event)
{
    // A double click arrives as a press first, so it stops the countdown and then fades. A press
    // during the fade doesn't stop it. Returning false lets the list and the frame handle the
    // event as usual.
    if (event->type() == QEvent::MouseButtonPress) closing_.stop();
    if (event->type() == QEvent::MouseButtonDblClick) FadeOut();
    return false;
}
