#pragma once

#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"

// A search box in a dialog. What each letter finds stands in a list below it, over the other fields:
// Up and Down move there, Enter or a double click takes a row.
class FinderEdit : public SearchEdit {
public:
    struct Description {
        QString hint;
        std::vector<Column> columns; // the first is the key, and stands in the box once its row is taken
        std::function<Rows(const QString &typed)> find;
        std::function<void(const Row &row)> take;
        std::function<void()> drop; // typing goes on: the box no longer names what was taken
    };
    FinderEdit(QWidget &dialog, Description description);

    void Find(const QString &typed);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
    void showEvent(QShowEvent *event) override;

private:
    void Take();

    const Description description_;
    Grid *found_;
};
