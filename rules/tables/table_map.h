#pragma once

#include "core/tdm.h"
#include "rules/tables/table_choice.h"

#include <map>

// One tile of the map: a table, or in the view of linked bills and in a shared table's strip, one of its bills.
struct TTableInfo {
    QString area, areaName; // codes and names come in upper case
    QString code, name;
    bool shared = false;                 // several bills at once
    int openBills = 0;                   // of a shared table
    int linkedBills = 0;                 // of these, how many belong to a group
    TableState state = TableState::Free; // as shown
    int seats = 0, guests = 0;
    Money minimum;        // minimum charge
    QString minimumBasis; // "每桌" or "每人"
    Money amount;
    QString openedAt, note, bill;
    QString masterBill; // the group's, when linked
    bool linked = false;

    TableChoice Choice() const { return {code, name, bill, state, guests}; }
    // A shared table turns free when a bill moves away.
    bool HasGuests() const { return state == TableState::Occupied || openBills > 0; }
    bool SameGroup(const TTableInfo &other) const
    {
        return linked && !masterBill.isEmpty() && masterBill == other.masterBill;
    }
};

// What is on the map of an operating point. One look at the database serves every view of it.
class TableMap {
public:
    using StateFilter = std::optional<TableState>;
    static constexpr StateFilter AllStates{};

    // `polling` is a connection of its own: the map refreshes also while a dialog is open.
    TableMap(Database &polling, const LoginState &login) : db_(polling), login_(login) {}

    void Load();
    // The same for who asks more in this trip.
    struct Asked {
        LaterRows dueBookings, areas, tables, bills;
    };
    Asked Ask() const;
    void Read(const Asked &asked);
    void TakeOver(const TableMap &loaded); // what another thread has read

    struct Area {
        QString code, name;
    };
    const std::vector<Area> &Areas() const { return areas_; }

    std::vector<TTableInfo> Tables(StateFilter state, const QString &area) const; // "" all areas
    std::vector<TTableInfo> LinkedBills() const;                                  // group after group
    std::vector<TTableInfo> BillsOf(const TTableInfo &sharedTable) const;         // and one more, free, for new guests

    int Count(StateFilter state, const QString &area) const { return int(Tables(state, area).size()); }

    // The table of the house with this code, else the first one whose code, mnemonic or name contains the text.
    std::optional<TTableInfo> Find(const QString &text) const;

private:
    struct Table {
        TTableInfo tile;
        bool onMap = false; // of this point and not built in
        QString mnemonic;
    };
    struct Bill {
        QString displayName;
        int sequence = 0; // among the bills of a shared table
        int guests = 0;
        Money amount;
        QString openedAt, note, number, masterBill;
        bool linked = false;
    };
    void ReadTables(const Rows &rows, const std::function<bool(const QString &table)> &bookingDue);
    void ReadBills(const Rows &rows);
    const std::vector<Bill> &BillsAt(const QString &table) const;
    static void PutBill(TTableInfo &tile, const Bill &bill);
    static TTableInfo BillTile(const Table &table, const Bill &bill);

    Database &db_;
    const LoginState &login_;
    std::vector<Area> areas_;
    std::vector<Table> tables_;
    std::map<QString, std::vector<Bill>> bills_; // by table
};
