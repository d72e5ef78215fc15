#pragma once

#include "core/connection.h"

#include <QString>

class Prompts;
class tdm;

// Names and version of the product: window titles, the about box.
namespace Product {
inline const QString Name = "Tavimo餐饮管理";
inline const QString Version = "9.6";
QString VersionAndBuild(); // with the commit that this program was built from
} // namespace Product

// The program's data module, connected; nothing when the operator gives up, or when this program must be updated first.
// While the server can't be reached, the data server is started and the connection dialog stays open.
std::unique_ptr<tdm> ConnectDataModule(Prompts &prompts, LoginWay way = LoginWay::AsSettingsSay);

// Connects, or tells the operator why it can't be done and starts the data server, which creates a missing database.
// Throws OutdatedProgram.
std::unique_ptr<Database> TryToConnect(const ConnectionSettings &settings, LoginWay way);

// Ends the program and starts it anew. For that, main() hands the program's own run to RunProgram.
void RestartProgram();
int RunProgram(int argc, char **argv, int (*run)(int argc, char **argv));

// Starts a program of the suite from this program's folder; false when it isn't installed.
bool StartSibling(const QString &program, const QStringList &arguments = {});
