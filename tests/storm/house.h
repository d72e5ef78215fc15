#pragma once

#include "core/database.h"

// The few things in the demonstration restaurant that all stations work on.
namespace House {

struct Place {
    QString table, name;
};
// Plain tables, a shared one, and a room with tea, a service fee and a minimum charge.
inline const std::vector<Place> places = {{"A1", "A1"}, {"A2", "A2"},   {"A3", "A3"},
                                          {"A9", "A9"}, {"A9", "A9+1"}, {"B1", "牡丹"}};
inline const QStringList members = {"0000000001", "0000000002", "0000000003"};
inline const QStringList dishes = {"宫保鸡丁", "红烧肉", "米饭", "啤酒", "双人套餐"};
inline const QStringList goods = {"101", "102", "106", "107"};
inline const QString warehouse = "00000000000001";

// The first stations are tills. The others stand in the office under the tills' operators, and draw from their series
// of numbers.
constexpr int tills = 4, stations = 6;
inline bool IsTill(int station) { return station < tills; }
inline QString OperatorOf(int station) { return QString::number(9001 + station % tills); }

void Prepare(Database &db);

} // namespace House
