#pragma once

#include "core/database.h"
#include "ui/touch/floating_panel.h"

class Grid;
class QLineEdit;

namespace tapfront {

// Lies over the top-up form while a member is looked for.
class MemberFinder : public FloatingPanel {
public:
    MemberFinder(Database &db, QWidget &form);

    const Rows &FindMembers(const QString &text);
    void Open(); // with what was found last

    std::function<void()> onSearch;
    std::function<void(const Row &member)> onChosen;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override; // the keys of the search box

private:
    void Choose();

    Database &db_;
    QLineEdit *search_;
    Grid *list_;
};

} // namespace tapfront
