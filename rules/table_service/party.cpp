/*
 * Keeps a party's list of tables and their locks in step, from picking tables to keeping a single
 * lock.
 */
#include "rules/table_service/party.h"

void Party::Pick(const QString &code, const QString &name)
{
    PartyTable table{.code = code, .name = name, .waiters = tables.empty() ? QString() : tables.back().waiters};
    if (mayPick && !mayPick(table)) return;
    locks_.push_back(TableLock::Take(name));
    tables.push_back(table);
}

void Party::Leave(const QString &code)
{
    // Locks know names, not codes, so the table entries are needed until this is done.
    for (const PartyTable &table : tables)
        if (table.code == code) std::erase_if(locks_, [&](const TableLock &lock) { return lock.Name() == table.name; });
    std::erase_if(tables, [&](const PartyTable &table) { return table.code == code; });
}

TableLock Party::KeepOnly(const QString &name)
{
    std::optional<TableLock> kept;
    for (TableLock &lock : locks_)
        if (lock.Name() == name) kept = std::move(lock);
    locks_.clear();
    // A booked table may have no lock here yet; it is taken now.
    return kept ? std::move(*kept) : TableLock::Take(name);
}
