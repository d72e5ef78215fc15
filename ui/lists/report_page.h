#pragma once

#include "ui/lists/grid.h"
#include "ui/lists/report_filters.h"

class QTabWidget;

// A filter bar and the lists that answer it. The first column of each list counts its rows.
class ReportPage : public QWidget {
public:
    // What belongs to the chosen row of a list. Several stand on tabs.
    struct Detail {
        std::function<QString(const Row *above)> caption; // null: the list above is empty
        std::vector<Column> columns;
        std::function<Rows(const Row &above, const Asked &asked)> rows; // asked: what the list above answers
    };
    struct List {
        QString title; // on paper, and on its tab where there are several
        std::vector<Column> columns;
        std::function<Rows(const Asked &asked)> rows;
        QByteArray key = {}; // by which the chosen row stays chosen; empty: its id, if it has one
        std::vector<Detail> details = {};
        std::function<QString(const Asked &asked)> firstCaption = {}; // where the first column follows a choice
        std::function<void(Grid &grid)> dress = {};                   // colours, keys, menus: called once
    };
    struct Description {
        QString tab = {}; // where the screen has several pages
        ReportFilters::Description filters;
        std::vector<List> lists;
        QString note = {}; // under the lists: how their figures are meant
    };

    explicit ReportPage(Description description);

    void Query();
    void AddTab(const QString &caption, QWidget *view); // another view of the answer, a chart
    std::function<void()> onAnswered;                   // after each query
    std::function<void()> onListTurned;                 // another one came to the front

    ReportFilters &Filters() { return *filters_; }
    Grid &GetGrid(size_t list = 0) { return *grids_[list]; }
    Grid &DetailGrid(size_t detail = 0) { return *details_[detail].grid; } // counted through all lists
    size_t ListInFront() const;
    QString Period() const; // that the lists are about, for paper; empty: any time
    const Description &GetDescription() const { return description_; }

private:
    struct Below {
        const Detail *detail;
        Grid *above, *grid;
        std::function<void(const QString &)> setCaption;
    };

    QWidget *MakeList(const List &list);
    QWidget *MakeDetails(const List &list, Grid *above);
    void ShowDetails(const Grid &above);

    const Description description_;
    Asked asked_;
    ReportFilters *filters_;
    QTabWidget *tabs_;
    std::vector<Grid *> grids_;
    std::vector<Below> details_;
};
