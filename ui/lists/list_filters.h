#pragma once

#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"
#include "ui/lists/typed_search.h"

// A drop-down list above a list: only rows with the chosen code stay. Its first entry stands for all.
struct ListFilter {
    QString caption;
    QString all; // that entry
    QByteArray field;
    std::function<std::vector<Option>()> options;
};

// A search box above a list: only rows stay that have the text in one of these fields.
struct ListSearch {
    QString caption;
    std::vector<QByteArray> fields;
    QString button = {};        // set: nothing is searched before it is pressed,
    bool enterSearches = false; // or Enter in the box
};

// What narrows a list, in one line.
class ListFilters : public QWidget {
public:
    ListFilters(Grid &grid, std::vector<ListFilter> filters, std::optional<ListSearch> search);

    void Load(); // what can be chosen; the choice stays while it is offered
    ChoiceEdit &Choice(size_t filter) { return *choices_[filter]; }
    TextEdit &Text() { return *text_; }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Apply();
    void Search();

    Grid &grid_;
    std::vector<ListFilter> filters_;
    std::optional<ListSearch> search_;
    std::vector<ChoiceEdit *> choices_;
    TextEdit *text_ = nullptr;
    TypedSearch *typed_ = nullptr; // where it isn't run at each letter
};
