/*
 * Fills the guests' monitor with a window: the content that the settings name, and beside it the
 * bill with its sums and lines. ShowClientScreen reads the settings, opens the window or uses the
 * one kept in shown, and decides whether the bill is visible; ShowLines and ShowSums then fill it.
 * The window removes itself when the monitors change, so ask Shown each time and don't keep the
 * pointer.
 */
#include "screens/settlement/client_screen/tfclient_screen.h"

#include "core/tdm.h"
#include "screens/settlement/client_screen/slide_show.h"
#include "screens/settlement/client_screen/video_loop.h"
#include "screens/settlement/client_screen/web_page.h"
#include "screens/settlement/lines/settlement_lines.h"
#include "screens/station/client_screen_settings.h"
#include "ui/forms/facts_panel.h"

#include <QPointer>
#include <QScreen>

namespace {

constexpr int widthOfBill = 760, sizeOfAmounts = 28, sizeOfCaptions = 18;
// The captions are also keys: ShowSums finds the amounts by the texts with which MakeBill added
// them.
const QString due = "应收金额：", paid = "宾客支付：", change = "找零金额：";

// A QPointer turns null when the window is deleted, whoever does it.
QPointer<TFclient_screen> shown;

// Whatever is neither a web page nor videos becomes a slide show.
QWidget *MakeContent(const ClientScreenSettings &settings, QSize screen)
{
    using Content = ClientScreenSettings::Content;
    if (settings.content == Content::WebPage) return new WebPage(settings.page, screen);
    if (settings.content == Content::Videos) return new VideoLoop(settings.videoFolder);
    return new SlideShow(settings.pictureFolder, settings.seconds, screen);
}

} // namespace

// As a tooltip it has no border, stays on top and never gets the focus; no window manager moves it onto the cashier's
// screen.
TFclient_screen::TFclient_screen(const ClientScreenSettings &settings, QScreen &monitor)
    : QWidget(nullptr, Qt::ToolTip | Qt::FramelessWindowHint)
{
    setObjectName("TFclient_screen");
    setWindowTitle("客户展示屏幕");
    // The program may end when its other windows are closed, although this one is still open.
    setAttribute(Qt::WA_QuitOnClose, false);
    auto *columns = new QHBoxLayout(this);
    columns->setContentsMargins(0, 0, 0, 0);
    columns->setSpacing(0);
    columns->addWidget(MakeContent(settings, monitor.size()), 1);
    columns->addWidget(bill_ = MakeBill());
    // A monitor 1920 wide gives the bill its 760; one of 800 gives it 600, so that a quarter is
    // left for the content.
    bill_->setFixedWidth(std::min(widthOfBill, monitor.size().width() * 3 / 4));
    setScreen(&monitor);
    setFixedSize(monitor.size());
    move(monitor.geometry().topLeft());

    // The monitors aren't what they were: it might cover the till. The next settlement opens it anew.
    const auto leave = [this] {
        hide();
        // deleteLater keeps the object alive until the event loop gets to it. Without this line a
        // settlement that starts before then would take up the dying window.
        if (shown == this) shown.clear();
        deleteLater();
    };
    connect(qApp, &QGuiApplication::screenRemoved, this, leave);
    connect(qApp, &QGuiApplication::primaryScreenChanged, this, leave);
    connect(&monitor, &QScreen::geometryChanged, this, leave);
}

TFclient_screen *TFclient_screen::Shown() { return shown; }

QWidget *TFclient_screen::MakeBill()
{
    auto *bill = new QWidget;
    bill->setObjectName("Panel2");
    bill->setProperty("role", "surface");
    auto *rows = new QVBoxLayout(bill);
    rows->setContentsMargins(18, 18, 18, 18);
    rows->setSpacing(14);
    rows->addWidget(sums_ = new FactsPanel(1));
    for (const QString &caption : {due, paid, change})
        sums_->AddAmount({caption, "0.00", caption == due ? "amount" : "figure"}, sizeOfAmounts);
    // The amounts have their size from AddAmount; here the labels with the role caption get
    // theirs.
    for (QLabel *label : sums_->findChildren<QLabel *>())
        if (label->property("role") == "caption") SetTextSize(*label, sizeOfCaptions);
    rows->addWidget(lines_ = new SettlementLines, 1);
    lines_->LetOnlyRead();
    return bill;
}

void TFclient_screen::ShowLines(const Settlement &settlement) { lines_->ShowLines(settlement); }

void TFclient_screen::ShowSums(const SettlementSums &sums)
{
    sums_->Set(due, sums.due.Text());
    sums_->Set(paid, sums.tendered.Text());
    sums_->Set(change, sums.change.Text());
}

void ShowClientScreen(ClientScreenMode mode)
{
    using Bill = ClientScreenSettings::Bill;
    const auto settings = ClientScreenSettings::Read(DM().printer);
    QScreen *monitor = settings.Screen();
    // With no monitor to use, a window from an earlier call goes as well.
    if (!monitor) return CloseClientScreen();
    // An open window keeps the content it was built with. Of the settings just read, only the rule
    // for the bill takes effect on it.
    if (!shown) shown = new TFclient_screen(settings, *monitor);
    // With WhileSettling the bill is visible for Settling and hidden for Start and Settled.
    shown->SetBillShown(settings.bill == Bill::Always ||
                        (settings.bill == Bill::WhileSettling && mode == ClientScreenMode::Settling));
    shown->show();
}

// Deleting null does nothing and the QPointer clears itself, so a second call has no effect.
void CloseClientScreen() { delete shown; }
