#pragma once

#include "core/rights.h"
#include "core/tdm.h"
#include "rules/table_service/front_screens.h"
#include "rules/tables/table_map.h"

// What can be done on the table map. From 400 on they need no chosen table.
enum class TableCommand {
    None = 0,
    SetFree = 1,
    SetOccupied = 2,
    SetReserved = 3,
    SetDirty = 4,
    SetDisabled = 5,
    OpenForGuests = 101,
    OpenDirectly = 102,
    OpenForParty = 103,
    Order = 201,
    Settle = 202,
    Prepay = 203,
    PresetDiscount = 204,
    ChangeRegistration = 205,
    AddLinkedTable = 206,
    MergeBills = 208,
    SplitBills = 209,
    PrintConsumption = 210,
    ChangeTable = 211,
    CancelOpening = 212,
    CopyBill = 213,
    PrintPrepayment = 216,
    OpenForPartyAnywhere = 401,
    MergeTables = 402,
    Refresh = 403,
    LockScreen = 404,
};

// What a command works with.
struct TableWork {
    tdm &dm;
    const FrontScreens &screens;
    const TableChoice &table;
    std::optional<TableLock> lock; // until the command drops it; one that locks nothing gets none
};

// One command on a table: a row of the list in pos_commands.cpp.
struct PosCommand {
    TableCommand code;
    QString caption;
    Right right;
    bool locksTable; // another station that works on the table refuses it
    bool needsBill;  // the table's bill must still be open
    void (*run)(TableWork on);
};

// The situations in which the map offers commands.
enum class TableMenu { Free, Occupied, OutOfUse, NoTable };

// An entry of the map's menu: a command, or a heading with further ones below it.
struct MenuEntry {
    QString caption;
    TableCommand code = TableCommand::None;
    std::vector<MenuEntry> below;
    bool beginsGroup = false; // a line separates it from the one before
};

// The command that comes next at this table. A hint for the eye: each key keeps its meaning.
std::optional<TableCommand> NextStep(const TTableInfo &table);

// Every command on a table goes through here: right, lock, a look whether its bill is still open, then its function.
class PosCommands {
public:
    // `own` has the screens in which the front desks differ. The map is refreshed after every command.
    PosCommands(tdm &dm, FrontScreens own, std::function<void()> refreshMap);

    void Run(TableCommand code, const TableChoice &table);
    // The quick keys: OpenForGuests, Order, Settle, CancelOpening. Refuses one that doesn't fit the table.
    void Press(TableCommand code, const TableChoice &table);
    void Open(const TableChoice &table); // a double click or Enter on it

    static TableMenu MenuFor(const TableChoice &table);
    static std::vector<MenuEntry> Menu(TableMenu menu); // in order

private:
    tdm &dm_;
    const FrontScreens screens_;
    const std::function<void()> refreshMap_;
};
