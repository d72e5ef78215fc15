#pragma once

#include "stockroom/tfmain.h"
#include "tests/rules/stock/stock_test.h"
#include "tests/support/hands.h"
#include "ui/forms/boxes.h"
#include "ui/lists/grid.h"

#include <QApplication>
#include <QLabel>
#include <QtTest/QTest>

struct WithBoxes {
    BoxPrompts boxes;
};

// The main window on the stock of StockTest, as small as a screen may be. Reports aren't shown but kept.
class StockroomTest : protected WithBoxes, public StockTest {
protected:
    StockroomTest() : StockTest(&boxes)
    {
        ShowReportsWith([this](const ReportData &report, ReportOutput) {
            if (printerFails) throw Error("打印失败");
            reports.push_back(report);
            return true;
        });
        LimitWindowsTo({1280, 720});
        window.show();
        window.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window));
    }
    ~StockroomTest() override { ShowReportsWith({}); }

    // By the buttons of the navigation; gives the form on the tab in front.
    QWidget &Open(const QString &page, const QString &entry)
    {
        window.Tabs().setCurrentIndex(0);
        Click(*window.Tabs().widget(0), page);
        Click(*window.Tabs().widget(0), entry);
        QApplication::processEvents();
        return *window.Tabs().currentWidget();
    }
    // Where the focus is, and Enter: as a scanner does it.
    static void Enter(QWidget &top, const QString &keys = {})
    {
        QTest::keyClicks(top.focusWidget(), keys);
        Press(top, Qt::Key_Return);
    }
    static Grid &ListWith(QWidget &form, const QByteArray &field) // the first one on the screen with this column
    {
        for (QWidget *widget : form.findChildren<QWidget *>())
            if (auto *grid = dynamic_cast<Grid *>(widget);
                grid && grid->isVisible() && std::ranges::count(grid->Columns(), field, &Column::field))
                return *grid;
        throw Error("no list shows " + field);
    }
    static QString Shown(QWidget &form, std::initializer_list<const char *> columns)
    {
        return Listed(ListWith(form, *columns.begin()).GetRows(), columns);
    }
    static QWidget &Field(QWidget &form, const QString &caption)
    {
        for (const QLabel *label : form.findChildren<QLabel *>())
            if (label->isVisible() && label->buddy() && label->text() == caption) return *label->buddy();
        throw Error("no field " + caption);
    }
    static QString TextOf(QWidget &form, const QString &caption)
    {
        return Field(form, caption).property("text").toString();
    }

    stockroom::TFmain window;
    std::vector<ReportData> reports;
    bool printerFails = false;
};
