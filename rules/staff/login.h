#pragma once

#include "core/tdm.h"

// The steps of a login, the same in every program of the suite.
class Login {
public:
    enum class Outcome { Done, WrongPassword, OnlineAlready };
    enum class Occasion {
        Start,       // the database is brought up to date before the operator is let in
        Sibling,     // the start of a program that leaves the database as it is
        ShiftChange, // the operator who is logged in now goes offline
        Again,       // the same, unless it is he who comes back
    };

    Login(tdm &dm, const QString &module) : dm_(dm), module_(module) {}

    Rows Operators(const QString &exceptName = {}) const; // who is offered
    Rows Points() const;

    std::optional<Row> ByName(const QString &name) const; // the operator with his rights
    std::optional<Row> ByCode(const QString &code) const;
    std::optional<Row> ByCard(const QString &number) const; // the first one who is at work
    bool IsOwnPassword(const QString &password) const;      // of the operator who is logged in
    Outcome Enter(const std::optional<Row> &who, const QString &password, Occasion occasion);
    Outcome Admit(const Row &who, Occasion occasion); // who has proved himself in another way
    QString WhereOnline(const Row &who) const;        // what is added to a refusal

private:
    void Upgrade();

    tdm &dm_;
    QString module_;
};
