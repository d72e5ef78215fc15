#include "screens/members/tf_ycdl.h"

#include "core/setting_log.h"
#include "core/tdm.h"
#include "devices/run_aside.h"
#include "rules/chain/chain_entry.h"
#include "rules/chain/head_office_link.h"
#include "screens/members/memberhall_setup.h"
#include "ui/forms/boxes.h"
#include "ui/forms/password_edit.h"

TF_ycdl::TF_ycdl(Database &db) : EditDialog("远程连接设置", "连锁设置", "保存(F5)")
{
    SetBoxCaption(*this, "系统信息");
    const LinkSettings stored = LinkSettings::Read();
    CheckBox1 = AddField("", new TickEdit("启用连锁功能", stored.Qy));
    address_ = AddField("远程服务端IP：", new CodeEdit(stored.IP, 100));
    port_ = AddField("端口号：", new CodeEdit(stored.Port, 5));
    user_ = AddField("登录用户名：", new TextEdit(stored.User));
    password_ = AddField("登录密码：", new PasswordEdit(stored.Pass));
    branchId_ = AddField("本店的编号：", new CodeEdit(stored.FdID));
    AddNote("(本店编号必须为两位的数字，不能与其它店重复)");
    branchName_ = AddField("本店的店名：", new TextEdit(stored.FdName));
    CheckBox2 = AddField("", new TickEdit("总店与分店自动更新数据", stored.Update));
    interval_ = AddField("更新频率为每隔", new NumberEdit(stored.Update_sj));
    AddTextBeside(interval_, "分钟更新一次数据");
    for (TickEdit *tick : {CheckBox1, CheckBox2}) connect(tick, &QCheckBox::toggled, this, [this] { Enable(); });
    Enable();

    auto *tools = new QHBoxLayout;
    Bar().insertLayout(0, tools);
    AddButton(tools, "测试远程连接", [this] {
        const LinkSettings typed = Typed();
        const bool connects = AnswerAside([&] { return ConnectHeadOffice(typed) != nullptr; });
        if (connects) ShowSuccessBox("测试连接成功！");
        else ShowMessageBox(headOfficeIsSilent);
    });

    const auto checkWhileOn = [this](QWidget *field, const QString &text, std::function<bool()> holds) {
        const auto isOffOrHolds = [this, holds] { return !CheckBox1->Value() || holds(); };
        Check(field, isOffOrHolds, text);
    };
    checkWhileOn(branchId_, "请输入本店编号！", [this] { return !branchId_->Value().isEmpty(); });
    checkWhileOn(branchId_, "本店编号必须是两位的数字！",
                 [this] { return branchId_->Value().contains(QRegularExpression("^[0-9]{2}$")); });
    checkWhileOn(branchName_, "请输入本店店名！", [this] { return !branchName_->Value().isEmpty(); });
    checkWhileOn(interval_, "请输入正确的时间！", [this] { return interval_->Value() > 0; });
    Check(branchId_, [this] { return !CheckBox1->Value() || CheckRight(memberhallSetup.rights.memberTypes); });
    OnSave([this, &db] {
        const LinkSettings typed = Typed();
        if (typed.Qy) {
            ChainEntry entry(db, typed);
            entry.AskHeadOffice(DM().prompts);
            entry.Enter([&] { typed.Write(); });
        } else {
            StoreInFiles([&] { typed.Write(); });
        }
        ShowSuccessBox("保存成功，重新打开软件后，当前设置生效！");
        return QString("saved");
    });
}

LinkSettings TF_ycdl::Typed() const
{
    return {.Qy = CheckBox1->Value(),
            .IP = address_->Value(),
            .Port = port_->Value(),
            .FdName = branchName_->Value(),
            .FdID = branchId_->Value(),
            .Update = CheckBox2->Value(),
            .Update_sj = interval_->Value(),
            .User = user_->Value(),
            .Pass = password_->Value()};
}

void TF_ycdl::Enable()
{
    const bool isOn = CheckBox1->Value();
    for (TextEdit *field : {address_, port_, user_, password_, branchId_, branchName_}) field->setEnabled(isOn);
    CheckBox2->setEnabled(isOn);
    interval_->setEnabled(isOn && CheckBox2->Value());
}
