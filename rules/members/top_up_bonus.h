#pragma once

#include "core/seen_row.h"

// c_hycz: an amount that brings a bonus when exactly this is paid in.
struct TopUpPreset {
    SeenRow row; // new without an id
    QString name;
    Money paid;
    Money bonus;

    static TopUpPreset From(const Row &row);
};

// c_hyczqtsz: what holds for all other amounts.
struct TopUpSettings {
    Rate bonusFactor;             // they are multiplied by this; 0 = not at all
    bool mayChangeCredit = false; // the operator may change what is credited
};

// Keeps what CreditForTopUp goes by.
class TopUpBonus {
public:
    explicit TopUpBonus(Database &db) : db_(db) {}

    Rows Presets() const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const TopUpPreset &preset, const TopUpPreset &before = {}); // its code
    void Remove(const SeenRow &preset);

    TopUpSettings ReadSettings() const;
    void SaveSettings(const TopUpSettings &settings, const TopUpSettings &before); // writes what differs

private:
    Database &db_;
};
