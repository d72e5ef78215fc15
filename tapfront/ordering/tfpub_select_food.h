#pragma once

#include "rules/ordering/ticked_lines.h"
#include "ui/forms/tfbaseform.h"

class Grid;

namespace tapfront {

// Several lines of the order at once: for another serving state, or to hurry them.
class TFpub_select_food : public TFbaseform {
public:
    static std::optional<StateChange> AskForState(const std::vector<OrderLine> &offered, int current); // position
    static std::optional<Hurry> AskForHurry(const std::vector<OrderLine> &offered, int current, bool printsTicket);

private:
    // `setting` says what is done with the ticked lines.
    TFpub_select_food(const QString &title, const std::vector<OrderLine> &offered, int current, QWidget *setting,
                      const QString &refusal);

    void MakeList(const std::vector<OrderLine> &offered);
    void TickSaved(bool ticked);
    std::vector<int> Ticked() const;

    Grid *list_;
};

} // namespace tapfront
