#pragma once

#include "rules/tables/table_map.h"

#include <QSize>

class QColor;
class QPainter;
class QRect;
class QRectF;

// What the operator wants to read on a tile: [five] of printer.ini.
struct TileTexts {
    bool code = true, name = true, seats = true, guests = true, amount = true;

    static TileTexts Read(const Settings &printer);
};

constexpr QSize tableTileSize(96, 74);

enum class TileMark { Plain, Chosen, GroupMate };

// Paints one dining table, or a bill of a shared one.
void PaintTableTile(QPainter &painter, const QRect &place, const TTableInfo &table, TileMark mark,
                    const TileTexts &texts);

// The small sign that tells the state without colour; a free table has none.
void PaintStateSign(QPainter &painter, const QRectF &box, TableState state, const QColor &colour);

// Linked bills stand group after group, each below a band with its guests and its amount.
std::vector<int> FirstOfEachGroup(const std::vector<TTableInfo> &bills);
void PaintGroupBand(QPainter &painter, const QRect &place, const std::vector<TTableInfo> &bills, int first);
