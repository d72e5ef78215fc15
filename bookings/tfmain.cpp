/*
 * Builds the main window: a bar of commands, the board beside the reminders, and a status line
 * that also tells whether calls are watched. One list of commands feeds the bar, the keys and the
 * board's menu, and Start checks the right before running one. Changes on the board reload the
 * reminders; windows that can alter bookings are followed by a refresh of both panes. An incoming
 * call opens a popup from which a booking for that number can be started.
 */
#include "bookings/tfmain.h"

#include "bookings/board/board_pane.h"
#include "bookings/board/reminder_pane.h"
#include "bookings/board/tf_yd_ftll.h"
#include "bookings/calls/call_popup.h"
#include "bookings/calls/tf_yd_ldjl.h"
#include "bookings/entry/booking_rights.h"
#include "bookings/tf_yd_gl.h"
#include "bookings/tf_yd_qtxx.h"
#include "core/tdm.h"
#include "screens/members/tf_hygl.h"
#include "screens/messages/tf_sms.h"
#include "screens/staff/member_program.h"
#include "screens/staff/operator_text.h"
#include "ui/forms/bar_button.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/shown_text.h"
#include "ui/program/product_website.h"

#include <QBoxLayout>
#include <QSplitter>

namespace bookings {

namespace {

void ShowMembers()
{
    TF_hygl members(membersOfBookings);
    members.setWindowState(Qt::WindowMaximized);
    members.exec();
}

} // namespace

TFmain::TFmain()
    : MemberWindow(bookingsProgram), board_(new BoardPane), reminders_(new ReminderPane), commands_(MakeCommands())
{
    // The buttons, and later the menu, keep references to these elements. commands_ must not grow,
    // shrink or be reassigned after this, or they would dangle.
    for (const Command &command : commands_) {
        auto *button = AddBarButton(&TopBar(), command.caption, command.icon,
                                    [this, &command] { Start(command, command.right.caption); });
        if (!command.key.isEmpty()) PressWith(command.key, button);
    }

    auto *panes = new QSplitter;
    panes->setChildrenCollapsible(false);
    panes->setContentsMargins(14, 10, 14, 8);
    panes->setHandleWidth(14);
    panes->addWidget(board_);
    panes->addWidget(reminders_);
    panes->setStretchFactor(0, 1);
    panes->setSizes({800, 470});
    SetContent(panes);

    StatusBar().addWidget(
        new QLabel("  增加预订-F2 预订管理-F3 会员管理-F4 刷新房状-F5 房状浏览-F6 来电记录-F7 退出系统-Esc"));
    StatusBar().addStretch();
    StatusBar().addWidget(new ShownText(WatchCalls()));
    StatusBar().addWidget(new OperatorText);
    board_->setFocus();

    OnKey(this, Qt::Key_F5, [this] { Refresh(); });
    OnKey(this, Qt::Key_PageUp, [this] { close(); });
    board_->onChanged = [this] { reminders_->Load(); };
    // Only commands with a menu caption are offered. They start with that caption, which may
    // differ from the bar's.
    board_->addToMenu = [this](PopupMenu &menu) {
        for (const Command &command : commands_)
            if (!command.menuCaption.isEmpty())
                menu.Add(command.menuCaption, [this, &command] { Start(command, command.menuCaption); });
    };
}

std::vector<TFmain::Command> TFmain::MakeCommands()
{
    // exec() returns when the window is closed; bookings may have changed by then, so the panes
    // are read again.
    const auto showList = [this] {
        TF_yd_gl().exec();
        Refresh();
    };
    const auto showTableStates = [this] {
        TF_yd_ftll().exec();
        Refresh();
    };
    // The functions only capture this and use board_ when they are run. An entry without a key
    // gets no shortcut, and one without a menu caption stays out of the board's menu.
    std::vector<Command> commands = {
        {"增加预订", "booking", [this] { board_->AddBooking(); }, Qt::Key_F2},
        {"预订管理", "bills", showList, Qt::Key_F3, {}, "预订管理"},
        {"会员管理", "member", ShowMembers, Qt::Key_F4, {}, "会员管理"},
        {"房态浏览", "table", showTableStates, Qt::Key_F6, RightTo::SeeTableStates, "房状浏览"},
        {"来电记录", "telephone", [] { TF_yd_ldjl().exec(); }, Qt::Key_F7, RightTo::SeeCalls, "来电记录"},
        {"短信群发", "text-message", [] { TF_SMS(DM()).exec(); }, {}, RightTo::SendSms},
        {"其它设置", "settings", [] { TF_yd_qtxx().exec(); }},
    };
    if (!ProductWebsite().isEmpty()) commands.push_back({"产品网站", "website", OpenProductWebsite});
    return commands;
}

void TFmain::Start(const Command &command, const QString &rightCaption)
{
    // Module and position identify the right; the caption is that of the place from which the
    // command was started.
    if (CheckRight({command.right.module, command.right.position, rightCaption})) command.run();
}

QString TFmain::WatchCalls()
{
    // Failing to watch calls must not keep the window from opening, so the error becomes the text
    // of the status line. The same line tells zero lines from a working number of them.
    try {
        calls_.emplace([this](const Call &call) {
            new CallPopup(*this, call, [this, call] { board_->AddBookingFor(call.number); });
        });
        return calls_->Lines() > 0 ? QString("来电显示：%1路").arg(calls_->Lines()) : "来电显示：未设置";
    } catch (const Error &error) {
        return error.Text();
    }
}

void TFmain::Refresh()
{
    // The reminders are loaded here as well, without relying on the board to report a change.
    board_->Refresh();
    reminders_->Load();
}

} // namespace bookings
