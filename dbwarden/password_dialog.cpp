/*
 * Takes the old and the new password and passes them to the function that its opener gave. Checked
 * here is only that the new one isn't empty and was typed the same twice; the old one goes on
 * unjudged. If that function throws, the message of success isn't reached.
 */
#include "dbwarden/password_dialog.h"

#include "ui/forms/boxes.h"

#include <QGridLayout>

TForm2::TForm2(QWidget *parent, Change change) : TFbaseform("修改SA密码", parent), change_(std::move(change))
{
    SetBoxCaption(*this, "系统信息");
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 20, 24, 20);
    page->setSpacing(18);

    auto *rows = new QGridLayout;
    rows->setSpacing(14);
    Edit1 = AddPassword(rows, "原始密码：", "Edit1");
    Edit1->setPlaceholderText("从未设置过密码时留空");
    Edit2 = AddPassword(rows, "新密码：", "Edit2");
    Edit3 = AddPassword(rows, "确认密码：", "Edit3");
    page->addLayout(rows);

    QHBoxLayout *buttons = AddButtonRow(page);
    AddMainButton(buttons, "修改", [this] { Button1Click(); });
    AddCancelButton(buttons, "退出");
}

QLineEdit *TForm2::AddPassword(QGridLayout *rows, const QString &caption, const QString &name)
{
    auto *field = new QLineEdit;
    field->setObjectName(name);
    field->setEchoMode(QLineEdit::Password);
    field->setMinimumWidth(240);
    AddRow(rows, caption, field);
    WalkWithKeys(field);
    return field;
}

void TForm2::Button1Click()
{
    // Spaces at the ends don't count: " abc" and "abc" are the same.
    const QString password = Edit2->text().trimmed();
    const auto refuse = [this](const QString &mistake) {
        ShowMessageBox(mistake);
        Edit2->setFocus();
    };
    if (password != Edit3->text().trimmed()) return refuse("两次输入的密码不相同，请重新输入！");
    // Two empty fields pass the comparison above and are caught here.
    if (password.isEmpty()) return refuse("新密码不能为空！");
    change_(Edit1->text().trimmed(), password);
    ShowSuccessBox("修改完成！");
}
