#include "dbrelay/preparation.h"

#include "core/clock.h"
#include "core/sa_password.h"
#include "core/schema_upgrade.h"
#include "core/single_instance.h"
#include "core/station_settings.h"
#include "core/this_computer.h"
#include "dbrelay/private_instance.h"
#include "devices/printing/escpos.h"
#include "rules/kitchen/demonstration_printers.h"
#include "rules/receipt_texts.h"

#include <QThread>

namespace {

// Settings that lead to a server of somebody else's are never changed.
bool LeadToPrivateInstance(const ConnectionSettings &settings)
{
    if (Settings(dataServerFile).Text(dataServerSection, "Server").isEmpty()) return true;
    const QString instancePort = PrivateInstancePort();
    if (instancePort.isEmpty() || !IsThisComputer(settings.Server)) return false;
    return settings.Port == instancePort || settings.Port != "1433"; // that one is the computer's own server
}

bool IsPasswordKnown(const ConnectionSettings &settings)
{
    try {
        MakeConnection(settings, LoginWay::AsAdministrator);
        return true;
    } catch (const DatabaseError &) {
        return false;
    }
}

// The front desk needs none when it logs in as the system's user, but the other programs do.
bool LacksPassword(const ConnectionSettings &settings)
{
    return settings.Load == ConnectionSettings::AsSystemUser && LeadToPrivateInstance(settings) &&
           !IsPasswordKnown(settings);
}

// With the demonstration restaurant come receipts that bear its name, and a ticket for each kitchen, bar and pass.
// A till that somebody has set up already stays as it is.
void MakeDatabase(const ConnectionSettings &settings, bool demonstration)
{
    if (!CreateDatabase(settings, demonstration, Now()) || !demonstration) return;
    Settings printer("printer.ini");
    if (ReceiptTexts::AreStored(printer)) return;
    printer.WriteTogether([&] {
        ReceiptTexts::OfDemonstration().Write(printer);
        PrinterIni::receiptStyle.Store(printer, "80mm小票样式");
        PrinterIni::titleSize.Store(printer, EscPos::HighAndWide);
        PrintIntoFolders(printer);
    });
}

std::unique_ptr<SingleInstance> WaitForTurn()
{
    for (;;) {
        auto turn = std::make_unique<SingleInstance>("dbrelay preparation");
        if (turn->IsFirst()) return turn;
        QThread::msleep(50);
    }
}

} // namespace

QString Preparation::Run(bool demonstration)
{
    ConnectionSettings settings = ConnectionSettings::Read();
    if (IsReady(settings) && !LacksPassword(settings)) return {};

    const auto turn = WaitForTurn(); // two at once would make up two passwords
    settings = ConnectionSettings::Read();
    if (LeadToPrivateInstance(settings)) return PreparePrivateInstance(settings, demonstration);

    tell_("正在连接数据库服务器 " + settings.Server + " ……");
    MakeDatabase(settings, demonstration);
    return {};
}

// Also brings an older database to the version of this suite.
bool Preparation::IsReady(const ConnectionSettings &settings)
{
    std::unique_ptr<Database> db;
    try {
        db = MakeConnection(settings);
    } catch (const DatabaseError &) {
        return false;
    }
    SchemaUpgrade(*db).UpgradeDatabase();
    return true;
}

QString Preparation::PreparePrivateInstance(ConnectionSettings settings, bool demonstration)
{
    tell_("正在启动数据库服务……");
    ConnectionSettings owner = StartPrivateInstance();
    owner.Database = settings.Database;

    tell_("正在准备数据库……"); // mostly it is there
    MakeDatabase(owner, demonstration);
    if (!IsReady(owner)) throw Error("无法打开数据库 " + owner.Database + "。");

    settings.Server = "127.0.0.1";
    settings.Port = owner.Port;
    settings.ServerUser = "sa";
    const bool fits = IsPasswordKnown(settings);
    const auto db = MakeConnection(owner);
    const bool mayMakeUp = !fits && !IsSaPasswordChosen(*db);
    if (mayMakeUp) settings.ServerPass = MakeUpPassword();
    settings.Write();
    if (mayMakeUp) ChangeSaPassword(*db, settings.ServerPass, PasswordOrigin::MadeUp);
    return fits || mayMakeUp ? "" : "登录数据库的密码已更改，请在“配置服务器连接”窗口中输入新密码。";
}
