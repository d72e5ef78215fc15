#pragma once

#include "core/rights.h"
#include "core/table_lock.h"
#include "core/tdm.h"
#include "rules/table_service/table_command.h"
#include "rules/tables/table_map.h"

#include <map>

// One command on a table.
struct PosCommand {
    TableCommand code;
    QString caption;
    Right right;
    bool locksTable; // another station that works on the table refuses it
    bool needsBill;  // the table's bill must still be open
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

// The keys at the front desk that act on the chosen table.
enum class QuickKey { Open, Order, Settle, Cancel };
// The one that comes next at this table. A hint for the eye: each key keeps its meaning.
std::optional<QuickKey> NextStep(const TTableInfo &table);

// Every command on a table goes through here: right, lock, a look whether its bill is still open, then its handler.
// A command without a handler has no entry anywhere.
class PosCommands {
public:
    // The lock is held from here until the handler drops it; a command that locks nothing gets none.
    using Handler = std::function<void(const TableChoice &table, std::optional<TableLock> lock)>;

    PosCommands(tdm &dm, std::function<void()> refreshMap) : dm_(dm), refreshMap_(std::move(refreshMap)) {}

    void Register(TableCommand code, Handler handler) { handlers_[code] = std::move(handler); }
    bool Has(TableCommand code) const { return handlers_.contains(code); }

    void Run(TableCommand code, const TableChoice &table);
    void Press(QuickKey key, const TableChoice &table); // says what is wrong when the key doesn't fit the table
    void Open(const TableChoice &table);                // a double click or Enter on it

    static TableMenu MenuFor(const TableChoice &table);
    std::vector<MenuEntry> Menu(TableMenu menu) const; // what works, in order

private:
    tdm &dm_;
    std::function<void()> refreshMap_;
    std::map<TableCommand, Handler> handlers_;
};
