#include "core/tdm.h"

#include "core/at_work.h"
#include "core/full_disk.h"
#include "core/instance_settings.h"
#include "core/presence.h"
#include "core/setting_log.h"
#include "core/table_lock.h"

namespace {

tdm *theOne = nullptr;

// On a full disk the engine doesn't start. Only the computer that it runs on can tell.
QString WhyStillLost()
{
    constexpr qint64 leastForEngine = 20 << 20;
    const QString data = QString::fromUtf8(
        Settings(InstanceIni::fileFromSuite).Bytes(InstanceIni::section, InstanceIni::socketFolderKey));
    const QString disk = data.isEmpty() ? QString() : FullDisk(data, leastForEngine);
    return "仍然无法连接数据库服务器！" + (disk.isEmpty() ? "" : "<br>磁盘 " + disk + " 已满，请清理磁盘！");
}

} // namespace

tdm &DM()
{
    if (!theOne) throw std::logic_error("the data module isn't made yet");
    return *theOne;
}

tdm::tdm(std::unique_ptr<Database> connection, Prompts &prompts, LoginWay way)
    : db(*connection), prompts(prompts), connection_(std::move(connection)), way_(way)
{
    theOne = this;
    db.onLost = [this] { return Reconnect(); };
    db.onBegin = [this](Transaction &change) {
        MustBeAtWork(change, login);
        SettingLog::Store(change);
    };
    db.onInDoubt = [this] {
        if (this->prompts.ConfirmLeaving(
                "尚不清楚刚才的数据是否已经保存，重新连接之前不能继续操作！<br>是否退出程序，稍后再核对？"))
            std::_Exit(EXIT_FAILURE); // no window may go on as if it knew
    };
}

tdm::~tdm() { theOne = nullptr; }

std::unique_ptr<Database> tdm::SecondConnection() const
{
    auto connection = MakeConnection(ConnectionSettings::Read(), way_);
    connection->onLost = [&second = *connection] {
        try {
            second.Reconnect();
            return true;
        } catch (const Error &) { // the server is still away; the next statement tries again
            return false;
        }
    };
    return connection;
}

// His successor may have his code, and couldn't log in if he stood there with it.
bool tdm::IsOperatorGone() const
{
    return login.OperatorId != 0 && !db.First("select from c_czy where id = $1", login.OperatorId);
}

bool tdm::Reconnect()
{
    QString why = "与数据库服务器的连接已断开！";
    while (prompts.Confirm(why + "<br>是否重新连接？")) {
        try {
            db.Reconnect();
            if (!IsOperatorGone()) RenewPresence(db);
            TableLock::TakeAllAgain();
            return true;
        } catch (const Error &error) {
            db.Disconnect(); // nobody may work on without his locks
            const auto *refusal = dynamic_cast<const DatabaseError *>(&error);
            why = refusal && refusal->IsConnectionLost() ? WhyStillLost() : error.Text();
        }
    }
    return false;
}
