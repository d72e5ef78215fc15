/*
 * Lays out a grid of large touch buttons from a table of operations, each with a caption, an icon,
 * a right and a function. A tap checks the right first and runs the function if it is granted. The
 * dialog is left by its last button, which rejects it; the other functions open over it.
 */
#include "tapfront/shell/tfother_operation.h"

#include "core/tdm.h"
#include "rules/front_rights.h"
#include "screens/front/accounts/tfbillmanage.h"
#include "screens/front/accounts/tfchange_duty.h"
#include "screens/front/tfdisabledsell.h"
#include "screens/station/tfprint_setup.h"
#include "tapfront/shell/tflogin.h"
#include "tapfront/topup/tfmember_savemoney.h"
#include "ui/forms/commands.h"
#include "ui/touch/touch_button.h"

#include <QGridLayout>

namespace tapfront {

namespace {

constexpr QSize buttonSize{180, 104};
constexpr int buttonsInRow = 3;

struct Operation {
    const char *name, *caption, *icon;
    Right right;
    std::function<void()> run;
};

void HandOver()
{
    // The login is passed as a callback that gets the text on what is taken over, and answers true
    // only if the next operator was accepted.
    ShowChangeDuty(
        [](const QString &takenOver) { return tflogin(tflogin::Handover, takenOver).exec() == QDialog::Accepted; });
}

} // namespace

TFother_operation::TFother_operation() : TFbaseform("其它操作")
{
    // The order here gives the places on the screen, whatever the numbers in the button names.
    const std::vector<Operation> operations = {
        {"Button1", "账单信息查询", "bills", FrontRight::settledBills, ShowBillManage},
        {"Button3", "菜品沽清管理", "sold-out", {}, [] { TFdisabledsell(DM().db).exec(); }},
        {"Button5", "会员充值管理", "member", {}, [] { TFmember_savemoney(DM()).Run(); }},
        {"Button2", "操作员交接班", "handover", {}, HandOver},
        {"Button4", "系统功能设置", "settings", FrontRight::stationSetup, ShowPrintSetup},
        {"Button6", "返回", "leave", {}, [this] { reject(); }},
    };
    auto *places = new QGridLayout(this);
    places->setContentsMargins(24, 24, 24, 24);
    places->setSpacing(14);
    // Ties the dialog's size to what the grid needs, so it can't be resized.
    places->setSizeConstraint(QLayout::SetFixedSize);
    // Places fill row by row: with three in a row, place 4 goes to row 1, column 1, counted from
    // 0.
    for (int place = 0; const Operation &operation : operations) {
        auto *button = new TouchButton(operation.name, operation.caption, operation.icon, Qt::ToolButtonTextUnderIcon);
        places->setColumnMinimumWidth(place % buttonsInRow, buttonSize.width());
        places->setRowMinimumHeight(place / buttonsInRow, buttonSize.height());
        // The operation is copied into the handler because the table is local and gone once the
        // constructor returns.
        OnClick(button, [operation] {
            if (CheckRight(operation.right)) operation.run();
        });
        places->addWidget(button, place / buttonsInRow, place % buttonsInRow);
        ++place;
    }
}

} // namespace tapfront
