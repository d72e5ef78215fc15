#pragma once

#include "core/connection.h"

#include <optional>

// Module names under which an operator is online. The three front desks share one, so he is in at most one of them.
inline const QString frontDeskModule = "餐饮前台";
inline const QString membersModule = "会员管理";
inline const QString bookingsModule = "预订管理";
inline const QString stockModule = "库存管理";

// Notes the operator as online in the module as long as this connection lives; false when he is so already.
[[nodiscard]] bool CheckLoginPresence(Database &db, const QString &name, const QString &code, const QString &module);
// For a refusal: at which computer he is. Begins with a line break; empty when he has just left.
QString WhereOnline(Database &db, const QString &code, const QString &module);
// Ends it while the connection goes on: a shift change, a login that fails later.
void LeavePresence(Database &db, const QString &code, const QString &module);
// Where else he is online on this computer.
QStringList OtherPresences(Database &db, const QString &code, const QString &module);
// Who is online in any of the server's databases, "张三(餐饮前台)". The settings lead to the server.
QStringList AllPresences(ConnectionSettings server);
// After a lost connection: whoever was online here is so again. Throws when another station was faster.
void RenewPresence(Database &db);

// An operator handed over to a sibling program. The token works once, for that module, while the giver lives.
struct HandedOver {
    QString operatorCode;
    QString pointCode;
};
QString GiveOperator(Database &db, qint64 operatorId, const QString &pointCode, const QString &module);
std::optional<HandedOver> TakeOperator(Database &db, const QString &token, const QString &module);
