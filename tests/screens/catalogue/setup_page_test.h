#pragma once

#include "screens/setup_page.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTabWidget>

inline void BringToFront(QWidget *inside) // whatever tabs it stands on
{
    for (QWidget *around; (around = inside->parentWidget()); inside = around)
        if (auto *tabs = qobject_cast<QTabWidget *>(around->parentWidget())) tabs->setCurrentWidget(inside);
}

// Brings the list of this title to the front. It takes the keys.
inline ListPage &OpenList(SetupPage &page, const QString &title)
{
    for (QWidget *widget : page.findChildren<QWidget *>()) {
        auto *list = dynamic_cast<ListPage *>(widget);
        if (!list || list->GetDescription().title.trimmed() != title) continue;
        BringToFront(list);
        list->GetGrid().setFocus();
        return *list;
    }
    throw std::runtime_error("no such list: " + title.toStdString());
}

// A page of the settings hub, open in front of the operator, by default with the small restaurant in its database.
template <class Page> class SetupPageTest : public DataModuleTest {
protected:
    explicit SetupPageTest(TestDatabase::Contents contents = TestDatabase::Demonstration)
        : DataModuleTest(contents, &boxes), page(dm.db)
    {
        page.resize(940, 640); // as the hub shows it on a small screen
        page.FormShow();
        page.show();
    }

    Grid &Open(const QString &title) { return OpenList(page, title).GetGrid(); }

    BoxPrompts boxes;
    Page page;
};
