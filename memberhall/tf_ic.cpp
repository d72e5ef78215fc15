/*
 * Edits the settings of this station's card reader. The fields are filled from the settings, and
 * one function stores them back; SettingsForm gets it once at opening and once at saving.
 */
#include "memberhall/tf_ic.h"

#include "core/secrets.h"
#include "core/setting_log.h"
#include "core/settings_form.h"
#include "core/station_settings.h"
#include "core/tdm.h"
#include "ui/forms/password_edit.h"

namespace memberhall {

TF_ic::TF_ic() : EditDialog("会员IC卡设置", "IC卡读卡器", "保存(F5)")
{
    Settings &printer = DM().printer;
    const auto addList = [&](const QString &caption, const QStringList &entries, const Setting<int> &setting) {
        auto *list = AddField(caption, new QComboBox);
        list->addItems(entries);
        // A stored number beyond the list leaves the box at -1, and store then skips it. With four
        // ports, a stored 7 stays 7.
        list->setCurrentIndex(setting.In(printer));
        return list;
    };
    auto *reads = AddField({}, new TickEdit("启用IC卡", PrinterIni::hasCardReader.In(printer)));
    QComboBox *kind = addList("IC卡类型：", {"非接触IC卡", "接触式IC卡"}, PrinterIni::cardKind);
    QComboBox *port = addList("连接端口：", {"USB", "COM1", "COM2", "COM3"}, PrinterIni::cardReaderPort);
    const QString storedKey = Reveal(PrinterIni::cardKey.In(printer));
    auto *key = AddField("IC卡密码：", new PasswordEdit(storedKey));
    AddNote("写卡时使用的密码：非接触式卡为12位、接触式卡为6位十六进制数");

    const auto store = [=, &printer] { // what this form can't show stays as the front desk stored it
        PrinterIni::hasCardReader.Store(printer, reads->Value());
        if (kind->currentIndex() >= 0) PrinterIni::cardKind.Store(printer, kind->currentIndex());
        if (port->currentIndex() >= 0) PrinterIni::cardReaderPort.Store(printer, port->currentIndex());
        // The key is compared in its readable form, so an untouched field leaves the stored text
        // as it is.
        if (key->Value() != storedKey) PrinterIni::cardKey.Store(printer, Protect(key->Value()));
    };
    SettingsForm form;
    form.Remember(store);
    // The lambda keeps its own copy of form, because the local one ends with the constructor. The
    // printer settings belong to DM() and may be held by reference.
    OnSave([=, &printer]() mutable {
        StoreInFiles([&] { printer.WriteTogether([&] { form.Save(store); }); });
        return QString();
    });
}

} // namespace memberhall
