#include "screens/staff/tfuser_psw.h"

#include "core/tdm.h"

#include <QKeyEvent>

tfuser_psw::tfuser_psw(Operators &operators, const QString &code, const QString &name) : EditDialog("修改操作员登录密码", "密码")
{
    const auto addPassword = [this](const QString &caption) {
        auto *field = AddField(caption, new TextEdit);
        field->setEchoMode(QLineEdit::Password);
        return field;
    };
    AddField("操 作 员：", new ShownText(name.trimmed()))->setProperty("role", "title");
    auto *present = addPassword("当前密码：");
    auto *wanted = addPassword("新 密 码：");
    repeated_ = addPassword("确认密码：");

    Check(
        wanted, [=, this] { return wanted->Value() == repeated_->Value(); }, "两次输入的新密码不一致。请检查！");
    Check(
        present, [=, &operators] { return operators.PasswordFits(code, present->Value()); }, "密码输入错误。请检查！");
    OnSave([=, &operators] {
        operators.ChangePassword(code, wanted->Value());
        return code;
    });
}

// Enter in the last field confirms.
bool tfuser_psw::eventFilter(QObject *watched, QEvent *event)
{
    if (watched == repeated_ && event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent *>(event)->key();
        if (key == Qt::Key_Return || key == Qt::Key_Enter) return false;
    }
    return EditDialog::eventFilter(watched, event);
}

void ChangeOperatorPassword(const QString &code, const QString &name)
{
    Operators operators(DM().db);
    tfuser_psw(operators, code.trimmed(), name).Run();
}
