#pragma once

#include "screens/setup_page.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTabWidget>

// A page of the settings hub, open in front of the operator, with the small restaurant in its database.
template <class Page> class SetupPageTest : public DataModuleTest {
protected:
    SetupPageTest() : DataModuleTest(TestDatabase::Demonstration, &boxes), page(dm.db)
    {
        page.resize(940, 640); // as the hub shows it on a small screen
        page.FormShow();
        page.show();
    }

    // Brings the list to the front, whatever tabs it stands on. It takes the keys.
    Grid &Open(const QString &title)
    {
        for (QWidget *widget : page.template findChildren<QWidget *>()) {
            auto *list = dynamic_cast<ListPage *>(widget);
            if (!list || list->GetDescription().title.trimmed() != title) continue;
            BringToFront(list);
            list->GetGrid().setFocus();
            return list->GetGrid();
        }
        throw std::runtime_error("no such list: " + title.toStdString());
    }
    static void BringToFront(QWidget *inside)
    {
        for (QWidget *around; (around = inside->parentWidget()); inside = around)
            if (auto *tabs = qobject_cast<QTabWidget *>(around->parentWidget())) tabs->setCurrentWidget(inside);
    }

    BoxPrompts boxes;
    Page page;
};
