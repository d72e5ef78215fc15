#pragma once

#include "core/setting.h"

// Sys_Setup.ini: what dbwarden keeps, and tells the other programs, about the suite's own database engine.
namespace InstanceIni {

constexpr const char *file = "Sys_Setup.ini";               // for dbwarden, which stands beside it
constexpr const char *fileFromSuite = "MSDE/Sys_Setup.ini"; // for all others
constexpr const char *section = "SQLServer";

constexpr Setting<int> port{section, "Port", 8006};
constexpr Setting<bool> startsAtLogin{section, "Run", true};
inline const Setting<QString> whyStopped{section, "error"};

// What dbrelay tells a dbwarden that runs: the engine is needed, whatever kept it from starting.
inline const QString tryAgain = "try again";

// Paths are kept as bytes: GBK may lack their characters.
constexpr const char *programFolderKey = "path";  // at the last start
constexpr const char *socketFolderKey = "socket"; // there root and the engine's user are sa without a password

} // namespace InstanceIni
