#pragma once

#include "tests/storm/dice.h"
#include "tests/storm/house.h"
#include "tests/storm/journal.h"
#include "tests/support/books.h"
#include "tests/support/frail_server.h"

#include <QProcess>

#include <array>

class Verdict;

// Stations at work on one restaurant, and what befalls them.
class Storm {
public:
    struct Weather {
        int kills, crashes, cuts; // of a station, of the server, of a station's connection
        unsigned seed;
    };

    explicit Storm(const Weather &weather);

    bool Run(); // prints its figures and what it has found; true when that is nothing

    // With it the program plays a station: folder, number, life and seed follow.
    static inline const QString stationOption = "--station";

private:
    enum class Blow { Kill, Crash, Cut };

    void Start(int station);
    void Strike(Blow blow);
    void WaitUntil(const QString &what, const std::function<bool()> &condition);
    bool EachWorkWasSaved() const;
    void Close();
    void Rage(Verdict &verdict);

    Weather weather_;
    Dice dice_;
    QTemporaryDir folder_;
    FrailServer server_;
    std::unique_ptr<Database> db_;
    Books books_;
    Journal journal_;
    std::array<QProcess, House::stations> stations_;
    bool isClosing_ = false;
    int lives_ = 0;
};
