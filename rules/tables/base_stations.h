#pragma once

#include "core/seen_row.h"

// c_jzsz: the radio station of some handsets. Number and port together tell it from the others.
struct BaseStation {
    static constexpr int highestNumber = 9, ports = 8;

    QString id;     // empty while it is new
    int number = 0; // from 1 on
    QString serialPort = "COM1";

    static BaseStation From(const Row &row) { return {row.Text("id"), row.Int("jzsz_bh"), row.Text("jzsz_jk")}; }
    QString TakenText() const;
};

class BaseStations {
public:
    explicit BaseStations(Database &db) : db_(db) {}

    Rows List() const;
    // A new one may share its port with another number, a changed one with nobody.
    bool IsTaken(const BaseStation &station) const;
    void Save(const BaseStation &station); // its handsets follow it to another port
    void Remove(const SeenRow &station);

private:
    Database &db_;
};
