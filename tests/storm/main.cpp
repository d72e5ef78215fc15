#include "tests/storm/station.h"
#include "tests/storm/storm.h"

#include <QCoreApplication>

#include <csignal>
#include <sys/prctl.h>

namespace {

constexpr int usualKills = 100, usualCrashes = 40;
constexpr int cutsForAKill = 2; // they cost no time, and leave screens open that no longer show the truth

} // namespace

// storm [kills [crashes [seed]]]. It starts itself again for each station.
int main(int argc, char **argv)
{
    const QCoreApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    const auto number = [&](int place, int usual = 0) {
        return place < arguments.size() ? std::stoi(argv[place]) : usual;
    };
    try {
        if (arguments.value(1) == Storm::stationOption) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            SetProgramFolder(arguments.value(2));
            Station(arguments.value(2), number(3), number(4), unsigned(number(5))).WorkUntilClosingTime();
            return EXIT_SUCCESS;
        }
        const int kills = number(1, usualKills), crashes = number(2, usualCrashes);
        const int seed = number(3, Dice(std::random_device()()).Between(1, 99999));
        return Storm({kills, crashes, kills * cutsForAKill, unsigned(seed)}).Run() ? EXIT_SUCCESS : EXIT_FAILURE;
    } catch (const std::exception &error) {
        fprintf(stderr, "storm: %s\n", error.what());
        return EXIT_FAILURE;
    }
}
