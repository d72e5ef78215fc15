/*
 * Keeps the connection settings in their file and turns them into the parameters of a Database.
 * Read fills gaps with defaults, and MakeConnection then chooses between a login with password
 * over the network and one through a local socket. The port functions also look at the private
 * instance's settings, if it has any.
 */
#include "core/connection.h"

#include "core/instance_settings.h"
#include "core/secrets.h"

#include <QFileInfo>

namespace {

constexpr const char *usualPort = "1433", *usualInstancePort = "8006";

bool IsLocal(const QString &server)
{
    return server.isEmpty() || server == "." || server.compare("(local)", Qt::CaseInsensitive) == 0;
}

} // namespace

ConnectionSettings ConnectionSettings::Read()
{
    const ::Settings file(dataServerFile);
    ConnectionSettings settings;
    settings.Server = file.Text(dataServerSection, "Server", settings.Server);
    settings.Port = file.Text(dataServerSection, "Port").trimmed();
    if (settings.Port.isEmpty()) settings.Port = usualPort;
    settings.Load = Authentication(file.Number(dataServerSection, "Load", settings.Load));
    settings.ServerUser = file.Text(dataServerSection, "ServerUser", settings.ServerUser);
    // Write puts the password through the same XorText call with the same key, so the two must
    // change together.
    settings.ServerPass = QString::fromUtf8(XorText(file.Bytes(dataServerSection, "ServerPass"), ScramblerKey()));
    settings.Database = file.Text(dataServerSection, "Database", settings.Database);
    return settings;
}

void ConnectionSettings::Write() const
{
    ::Settings file(dataServerFile);
    file.WriteText(dataServerSection, "Port", Port.trimmed().isEmpty() ? usualPort : Port.trimmed());
    file.WriteText(dataServerSection, "Server", Server.trimmed());
    file.WriteNumber(dataServerSection, "Load", Load);
    file.WriteText(dataServerSection, "ServerUser", ServerUser.trimmed());
    file.WriteBytes(dataServerSection, "ServerPass", XorText(ServerPass.trimmed().toUtf8(), ScramblerKey()));
}

std::unique_ptr<Database> MakeConnection(const ConnectionSettings &settings, LoginWay way)
{
    const QString server = settings.Server.trimmed(), port = settings.Port.trimmed();
    const bool withPassword = way != LoginWay::AsSettingsSay || settings.Load == ConnectionSettings::AsServerUser;
    const QString user = way == LoginWay::AsAdministrator ? "sa" : settings.ServerUser.trimmed();

    // The server folds unquoted names to lower case, so "Tavimo_cy" has to be asked for as
    // "tavimo_cy".
    Database::Parameters parameters{{"dbname", settings.Database.toLower().toUtf8()}};
    // 1433 stands for "not set": it is left out, and the client library takes its own default
    // port.
    if (!port.isEmpty() && port != usualPort) parameters.push_back({"port", port.toUtf8()});
    if (withPassword) {
        // A numeric address forces a network connection, whereas leaving the host out could lead
        // to the local socket.
        parameters.push_back({"host", IsLocal(server) ? "127.0.0.1" : server.toUtf8()});
        parameters.push_back({"user", user.toLower().toUtf8()});
        parameters.push_back({"password", settings.ServerPass.toUtf8()});
    } else {
        // The local socket admits the user of this machine. A private instance keeps its own beside its data.
        QByteArray socket = server.startsWith('/') ? server.toUtf8() : QByteArray();
        // Only the private instance's port leads to its socket folder. If no folder is found, host
        // stays out and the client library looks in its default place.
        if (socket.isEmpty() && port == PrivateInstancePort())
            socket = ::Settings(InstanceIni::fileFromSuite).Bytes(InstanceIni::section, InstanceIni::socketFolderKey);
        if (!socket.isEmpty()) parameters.push_back({"host", socket});
        parameters.push_back({"user", "sa"});
    }
    return std::make_unique<Database>(parameters);
}

QString PrivateInstancePort()
{
    const Settings instance(InstanceIni::fileFromSuite);
    return instance.Exists() ? instance.Text(InstanceIni::section, InstanceIni::port.key).trimmed() : QString();
}

// Unlike Read, this doesn't fall back to 1433: an empty port gives way to the private instance's,
// and then to 8006.
QString GetSqlServerPort()
{
    const QString port = Settings(dataServerFile).Text(dataServerSection, "Port");
    if (!port.isEmpty()) return port;
    const QString instance = PrivateInstancePort();
    return instance.isEmpty() ? usualInstancePort : instance;
}
