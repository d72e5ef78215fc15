#pragma once

#include "rules/table_service/serving_check.h"
#include "rules/tables/table_map.h"
#include "ui/forms/tfbaseform.h"

class Grid;
class LowerPane;
class QTabWidget;
class TableTree;
class TextEdit;
class TypedSearch;

// The screen at the pass: what waits to go out, how far each table is, and what has gone out.
class TFcheckfood : public TFbaseform {
public:
    explicit TFcheckfood(tdm &dm);

private:
    enum Tab { PendingTab, TotalsTab, HistoryTab };
    struct Page {
        Grid *grid;
        QString title; // on paper
        std::function<void()> load;
        TextEdit *search = nullptr;
        TypedSearch *typed = nullptr;

        void Find() const; // after it a row is chosen; `load` alone chooses nobody in place of one that is gone
    };

    QLayout *MakeTopBar();
    QWidget *MakeTablePane();
    void MakePendingTab();
    void MakeTotalsTab();
    void MakeHistoryTab();
    QBoxLayout *AddTab(const QString &caption, const QString &search, Page page, QWidget *below); // gives its bar
    Page &InFront();

    void ToggleTablePane();
    void FindTable();
    void LoadPendingList();
    void LoadDishLines();
    void LoadTableLines();
    void ServingStep(ServingAction action); // on the chosen row of the tab in front

    ServingCheck check_;
    TableMap map_;
    std::vector<Page> pages_;
    QTabWidget *tabs_;
    QWidget *tablePane_;
    QPushButton *tablePaneButton_;
    TextEdit *tableSearch_;
    TableTree *tables_;
    LowerPane *dishLines_, *tableLines_;
};
