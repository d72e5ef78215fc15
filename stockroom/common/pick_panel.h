#pragma once

#include "stockroom/common/columns.h"
#include "ui/lists/grid.h"

#include <QFrame>

class QHBoxLayout;
class QLineEdit;

namespace stockroom {

// What a search box finds, in a list that lies over the form just below the box. The box keeps the keys: Up, Down and
// Enter.
class PickPanel : public QFrame {
public:
    PickPanel(QWidget *form, QLineEdit *box, const Columns &columns, std::function<void(const Row &row)> take);

    void Offer(Rows rows);
    void AddButton(const QString &caption, std::function<void()> action); // left of "选中"

    std::function<void()> onEnterUnfound = [] {}; // Enter in the box while nothing is offered

protected:
    bool eventFilter(QObject *watched, QEvent *event) override; // Esc hides it, not the form

private:
    void Take();
    void Cancel();

    QLineEdit *box_;
    Grid *list_;
    QHBoxLayout *buttons_;
    std::function<void(const Row &row)> take_;
};

} // namespace stockroom
