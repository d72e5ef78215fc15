#pragma once

#include "core/rights.h"
#include "ui/grid.h"

// Asked before a row is changed or removed; false ends it there. To refuse, throw an Error with the words for the operator.
using RowCheck = std::function<bool(const Row &row)>;
RowCheck NotBuiltIn(const QByteArray &flag, const QString &refusal);
RowCheck NotUsed(std::function<void(const Row &row)> rule); // which throws when something still needs the row
RowCheck Confirmed(const QString &question);

// A list with "添加", "修改" and "删除", made from a description.
class ListPage : public QWidget {
public:
    struct Description {
        QString title; // of its tab
        QString what;  // what one row is, "就餐时段"
        Right right;   // asked first, whatever is done
        QByteArray key;
        std::vector<Column> columns;
        std::function<Rows()> rows;
        std::function<void()> mayAdd = {}; // throws when it refuses
        RowCheck mayChange = {};
        std::function<std::optional<QString>(const Row *row)> edit; // null adds; gives the key to stand on, or nothing
        std::vector<RowCheck> mayRemove;                            // in this order
        std::function<void(const Row &row)> remove;
        std::function<QColor(const Row &)> textColour = {};
        QString hint = {}; // tooltip of the list
        bool opensOnDoubleClick = true;
        bool rowBeforeRight = false; // "修改" on an empty list is silent even without the right
        QStringList help = {};       // what the settings hub shows beside it
    };

    explicit ListPage(Description description);

    void Load();
    const Description &GetDescription() const { return description_; }
    Grid &GetGrid() { return *grid_; }

private:
    void Add();
    void Change();
    void Remove();
    void ShowChanged(const std::optional<QString> &key);

    Description description_;
    Grid *grid_;
};
