#pragma once

#include <QString>
#include <QStringList>

#include <vector>

// The parts of the suite that have rights of their own.
enum class Module { Management = 0, FrontDesk = 1, Members = 3, Bookings = 4, Stock = 5 };

// A right and how a refusal names it.
struct Right {
    Module module = Module::FrontDesk;
    int position = 0; // 0: free for everybody
    QString caption;
};

// One heading of the rights tree with its leaves. A leaf without a heading stands alone.
struct RightsGroup {
    QString heading;
    QStringList leaves;
};

// All rights of a module in tree order: the k-th leaf is position k. Positions never move, so a new right comes last.
// Nobody has it yet: an upgrade step gives it to the groups that have done without.
const std::vector<RightsGroup> &RightsOf(Module module);

// This group holds every right, whatever its strings say.
inline const QString superGroup = "00000000000001";

// May the operator who is logged in? Says nothing.
bool ishaveright(Module module, int position);
// The same, and tells him when he may not.
[[nodiscard]] bool CheckRight(const Right &right);
void RequireRight(const Right &right); // throws what he is told there: for rules

// What an operator has begun with a right. He may lose it while a dialog stands open: then no transaction begins.
class RightInUse {
public:
    explicit RightInUse(const Right &right);
    ~RightInUse();
    RightInUse(const RightInUse &) = delete;

    static QString WhyNot(); // empty while he has all that are in use
};
