#include "memberhall/tf_ic.h"

#include "core/secrets.h"
#include "core/tdm.h"
#include "ui/forms/password_edit.h"

namespace memberhall {

TF_ic::TF_ic() : EditDialog("会员IC卡设置", "IC卡读卡器", "保存(F5)")
{
    static const QString section = "four";
    Settings &printer = DM().printer;
    const auto addList = [&](const QString &caption, const QStringList &entries, const QString &key) {
        auto *list = AddField(caption, new QComboBox);
        list->addItems(entries);
        list->setCurrentIndex(printer.Number(section, key));
        return list;
    };
    auto *reads = AddField({}, new TickEdit("启用IC卡", printer.Flag(section, "usereader")));
    QComboBox *kind = addList("IC卡类型：", {"非接触IC卡", "接触式IC卡"}, "readertype");
    QComboBox *port = addList("连接端口：", {"USB", "COM1", "COM2", "COM3"}, "readerport");
    const QString storedKey = Reveal(printer.Text(section, "readerpsw"));
    auto *key = AddField("IC卡密码：", new PasswordEdit(storedKey));
    AddNote("写卡时使用的密码：非接触式卡为12位、接触式卡为6位十六进制数");

    OnSave([=, &printer] {
        printer.WriteTogether([&] { // what this form can't show stays as the front desk stored it
            printer.WriteFlag(section, "usereader", reads->Value());
            if (kind->currentIndex() >= 0) printer.WriteNumber(section, "readertype", kind->currentIndex());
            if (port->currentIndex() >= 0) printer.WriteNumber(section, "readerport", port->currentIndex());
            if (key->Value() != storedKey) printer.WriteText(section, "readerpsw", Protect(key->Value()));
        });
        return QString();
    });
}

} // namespace memberhall
