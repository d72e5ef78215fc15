#pragma once

#include "core/database.h"
#include "ui/forms/tfbaseform.h"

class CardGrid;
class QCheckBox;
class QLabel;
class QLineEdit;

namespace tapfront {

// Employees as cards: a tap chooses one, a tap in the column at the right takes him out again.
class TFpub_select : public TFbaseform {
public:
    enum Mode { OneOrNobody = 1, Several = 2, One = 3 };

    TFpub_select(Mode mode, Rows employees, const QStringList &presetCodes);

    void AskForDish(const QString &dish); // in place of the search: who took its order, and all the others too?
    bool AppliesToAll() const;
    std::optional<Rows> Run(); // in the order in which they were chosen

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    QLayout *MakeTop();
    QLayout *MakeCards();
    QLayout *MakeButtons();
    void AddChosen(int employee);
    void RemoveChosen(int employee);
    void LayoutChosen();
    void FindTyped();
    void Confirm();

    const Mode mode_;
    const Rows employees_;
    std::vector<int> chosen_; // places among the employees
    QLabel *caption_, *pageText_;
    QLineEdit *search_;
    QCheckBox *toAll_;
    CardGrid *all_, *column_;
};

} // namespace tapfront
