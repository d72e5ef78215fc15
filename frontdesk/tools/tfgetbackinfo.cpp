/*
 * Collects the customer's name, phone, email and message in a dialog and passes them to
 * SendFeedback. Submit reads the fields when it is called and adds the product's name and version
 * and the size of the screen.
 */
#include "frontdesk/tools/tfgetbackinfo.h"

#include "rules/office/feedback.h"
#include "ui/forms/boxes.h"
#include "ui/forms/entry_fields.h"
#include "ui/program/program_start.h"

#include <QGridLayout>
#include <QScreen>

TFgetbackinfo::TFgetbackinfo()
    : TFbaseform("信息反馈---（把意见、建议以电子邮件形式发给软件厂家）"), customer_(new TextEdit),
      phone_(new CodeEdit), email_(new CodeEdit({}, 100)), text_(new MemoEdit)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 14, 24, 20);
    page->setSpacing(18);
    auto *rows = new QGridLayout;
    rows->setVerticalSpacing(10);
    page->addLayout(rows, 1);
    AddRow(rows, "客户名称：", customer_);
    AddRow(rows, "联系电话：", phone_);
    AddRow(rows, "电子邮件：", email_);
    AddRow(rows, "反馈内容：", text_);
    // The message was added last, so its row is the one that takes the spare height.
    rows->setRowStretch(rows->rowCount() - 1, 1);
    customer_->setToolTip("您的单位名称");
    for (QWidget *field : {customer_, phone_, email_}) WalkWithKeys(field);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    bar->addStretch();
    AddMainButton(bar, "提交反馈(F5)", [this] { Submit(); });
    AddCancelButton(bar, "取消返回(Esc)");
    page->addLayout(bar);
    resize(660, 460);
}

void TFgetbackinfo::Submit()
{
    // Only the message is required; the three contact fields may be left empty. The focus goes to
    // the field that has to be filled in.
    if (text_->Value().isEmpty()) {
        ShowMessageBox("请填写[反馈内容]后，再进行提交！");
        return text_->setFocus();
    }
    SendFeedback({customer_->Value(), phone_->Value(), email_->Value(), text_->Value(), Product::Name, Product::Version,
                  screen()->size()});
    // Reached only when SendFeedback returns, so an exception from it skips the thanks.
    ShowMessageBox("非常感谢您的反馈！祝您工作顺利！");
}

void ShowFeedback() { TFgetbackinfo().exec(); }
