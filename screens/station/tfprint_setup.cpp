/*
 * Gathers the settings pages in tabs and saves them in one go. A page loads when its tab is first
 * shown; Save loads the rest, asks the pages for objections, then writes the setting files and the
 * database within one transaction. pages_ and the tabs share their order, so an index into one
 * fits the other. The ticket pages also stand in tickets_, because their routes are stored
 * together.
 */
#include "screens/station/tfprint_setup.h"

#include "core/setting_log.h"
#include "rules/kitchen/ticket_modes.h"
#include "screens/station/client_screen_page.h"
#include "screens/station/devices_page.h"
#include "screens/station/habits_page.h"
#include "screens/station/printer_choice.h"
#include "screens/station/receipt_page.h"
#include "screens/station/tfprinter_setup.h"
#include "screens/station/ticket_page.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/program/program_start.h"
#include "ui/touch/scrolled_page.h"
#include "ui/touch/touch_screen.h"

#include <QTabWidget>
#include <QVBoxLayout>

namespace {

const QString saved = "[本次设置信息已经成功保存！]<br>建议重新启动本软件及其它功能模块<br>"
                      "（打印监控、无线点菜服务、触摸屏点菜、吧台零售等），以确保所有设置生效！";

} // namespace

tfprint_setup::tfprint_setup(tdm &dm) : TFbaseform("前台设置"), dm_(dm), tabs_(new QTabWidget)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 10, 14, 14);
    page->setSpacing(14);
    page->addWidget(tabs_, 1);
    tabs_->setUsesScrollButtons(false);
    QHBoxLayout *bar = AddButtonRow(page);
    AddMainButton(bar, "保存(F5)", [this] { Save(); });
    AddCancelButton(bar, "退出(Esc)");

    const PrinterSource printers = PrinterSource::OfStation(dm);
    tickets_ = {new TicketPage(dm, TicketKind::Kitchen, printers), new TicketPage(dm, TicketKind::DishCheck, printers)};
    // One type serves both ticket pages, so the kitchen page alone supplies the former value that
    // saving compares with.
    storedType_ = tickets_[0]->Type();
    for (TicketPage *tickets : tickets_) {
        tickets->onListPrinters = [&dm] { TFprinter_setup(dm.db).exec(); };
        tickets->onTypeChanged = [this, tickets] {
            // The page that reported the change is set too, which keeps both on the same type.
            for (TicketPage *other : tickets_) other->SetType(tickets->Type());
        };
    }
    AddPage(new ReceiptPage(dm, printers), "前台账单、寄存票据打印设置 ");
    AddPage(tickets_[0], "后厨单打印设置 ");
    AddPage(tickets_[1], "划菜打印设置 ");
    AddPage(new DevicesPage(dm), "外接设备连接设置 ");
    AddPage(new HabitsPage(dm), "其它营业设置 ");
    AddPage(new ClientScreenPage(dm.printer), "多屏幕显示设置 ");
    // Hidden, the page still belongs to pages_, so Save loads, checks and stores it like the
    // others.
    tabs_->setTabVisible(tabs_->count() - 1, false); // until something on it stands in the way of saving
    connect(tabs_, &QTabWidget::currentChanged, this, [this] { ShowErrorsOf([this] { ShowPage(); }); });
    ShowPage();
    resize(1010, 640);
    if (IsTouchScreen()) setWindowState(Qt::WindowFullScreen);
}

tfprint_setup::tfprint_setup(tdm &dm, Page page) : tfprint_setup(dm)
{
    staysOpen_ = true;
    // The cast needs the enum in the order of the AddPage calls: Devices is 3 and opens the fourth
    // tab.
    tabs_->setCurrentIndex(int(page));
}

void tfprint_setup::AddPage(SettingsPage *page, const QString &caption)
{
    // Holds the page itself, not the scrolling wrapper that a touch screen puts around it.
    pages_.push_back(page);
    tabs_->addTab(IsTouchScreen() ? static_cast<QWidget *>(new ScrolledPage(page)) : page, caption);
}

void tfprint_setup::ShowPage() { pages_[size_t(tabs_->currentIndex())]->LoadOnce(); }

void tfprint_setup::Save()
{
    // Tabs that were not opened have nothing loaded yet, and checking or saving them needs their
    // values.
    for (SettingsPage *page : pages_) page->LoadOnce();
    for (SettingsPage *page : pages_) {
        auto refusal = page->WhyNot();
        // A refusal with a remedy is put as a question. Confirming applies the remedy and checks
        // the same page again, as another refusal may follow; declining ends at the field in
        // question.
        while (refusal && refusal->otherwise && ShowCautionBox(refusal->text) == BoxAnswer::Confirmed) {
            refusal->otherwise();
            refusal = page->WhyNot();
        }
        if (!refusal) continue;
        // A refusal with a remedy was already shown as a question, and one without text just moves
        // the focus.
        if (!refusal->text.isEmpty() && !refusal->otherwise) ShowMessageBox(refusal->text);
        const int tab = int(std::ranges::find(pages_, page) - pages_.begin());
        // The field can't take the focus while its tab is hidden.
        tabs_->setTabVisible(tab, true);
        tabs_->setCurrentIndex(tab);
        return refusal->field->setFocus(Qt::TabFocusReason);
    }
    QString changes;
    for (size_t page = 0; page < pages_.size(); ++page)
        if (const QString text = pages_[page]->Changes(); !text.isEmpty())
            changes += "，" + tabs_->tabText(int(page)).trimmed() + text;
    const SettingLog log("修改前台设置", changes);
    // The files are written when the database has refused nothing, and it keeps its changes when the files are written.
    Transaction change(dm_.db);
    dm_.printer.WriteTogether([&] {
        dm_.system.WriteTogether([&] {
            for (SettingsPage *page : pages_) page->SaveChanges();
            RouteSettings(dm_).Save(change, {tickets_[0]->Type(), tickets_[0]->Setup(), tickets_[1]->Setup()},
                                    {storedType_, tickets_[0]->Before(), tickets_[1]->Before()});
            for (SettingsPage *page : pages_) page->SaveInDatabase(change);
        });
    });
    change.Commit();
    ReadTicketModes(dm_);
    if (!staysOpen_) return accept();
    // What was just saved becomes the new starting point; otherwise the next save would compare
    // with outdated values.
    storedType_ = tickets_[0]->Type();
    for (SettingsPage *page : pages_) page->LoadAgain();
    ShowSuccessBox(saved);
}

void ShowPrintSetup()
{
    // Save accepts only after the commit, so leaving without saving skips the question about
    // restarting.
    if (tfprint_setup(DM()).exec() != QDialog::Accepted) return;
    if (ShowConfirmBox(saved + "<br>现在就重新启动本软件吗？") == BoxAnswer::Confirmed) RestartProgram();
}
