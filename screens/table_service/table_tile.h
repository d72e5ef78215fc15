#pragma once

#include "rules/tables/table_map.h"

class QPainter;
class QRect;

// What the operator wants to read on a tile: [five] of printer.ini.
struct TileTexts {
    bool code = true, name = true, seats = true, guests = true, amount = true;

    static TileTexts Read(const Settings &printer);
};

enum class TileMark { Plain, Chosen, GroupMate };

// Paints one dining table, or a bill of a shared one.
void PaintTableTile(QPainter &painter, const QRect &place, const TTableInfo &table, TileMark mark, const TileTexts &texts);
