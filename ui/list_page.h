#pragma once

#include "core/rights.h"
#include "ui/grid.h"

#include <QWidget>

// Guards of a list page. Each tells the operator why when it refuses.
using RowCheck = std::function<bool(const Row &row)>;
RowCheck NotBuiltIn(const char *flagColumn, const QString &refusal);
RowCheck NotUsed(std::function<bool(const QString &key)> isUsed, const QString &refusal);
RowCheck Confirmed(const QString &question);
bool Refuse(const QString &text); // shows it and answers false

// A list with "添加", "修改" and "删除", made from a description.
class ListPage : public QWidget {
public:
    struct Description {
        QString title; // of its tab
        Right right;   // asked before each action
        QByteArray key;
        std::vector<Column> columns;
        std::function<Rows()> rows;
        std::function<bool()> mayAdd;                                          // empty: always
        RowCheck mayChange;                                                    // empty: always
        std::function<std::optional<QString>(const Row *row)> edit;            // null adds; gives the key to stand on
        std::vector<RowCheck> mayRemove;                                       // in this order
        std::function<void(const Row &row)> remove;
        QStringList help;                                                      // what the hub shows beside the page
        std::function<QColor(const Row &)> textColour;
        QString hint;              // tooltip of the list
        bool opensOnDoubleClick = true;
        bool rowBeforeRight = false; // "修改" on an empty list is silent even without the right
    };

    explicit ListPage(Description description);

    void Load();
    const Description &GetDescription() const { return description_; }
    Grid &GetGrid() { return *grid_; }

private:
    void Add();
    void Change();
    void Remove();

    Description description_;
    Grid *grid_;
};
