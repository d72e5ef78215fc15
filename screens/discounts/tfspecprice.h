#pragma once

#include "ui/forms/tfbaseform.h"
#include "ui/lists/list_page.h"

class DishBrowser;

// What every list of special prices does: it changes and removes them. Columns and rows are the caller's.
ListPage::Description SpecialPriceList(Database &db);

// Gives dishes of a menu special prices. Each is stored at once.
class tfspecprice : public TFbaseform {
public:
    tfspecprice(Database &db, const QString &menu); // without one it begins with the first

    QString Run(); // the id of the last one added, if any

private:
    QWidget *MakeCandidates(const QString &menu);
    QWidget *MakeChosen();
    void LoadDishLists();
    void Add(const Row &dish);
    void Clear();

    Database &db_;
    ChoiceEdit *menu_;
    ShownText *menuName_;
    DishBrowser *candidates_;
    ListPage *chosen_;
    QString added_;
};
