#pragma once

#include "ui/forms/tfbaseform.h"
#include "ui/lists/report_page.h"

// A report made from a description: its title, "打印", "导出" and "退出" above one page or several.
// It runs with exec(), or stands inside another window; "退出" ends in reject() either way.
// It asks nothing by itself: a screen that opens with its rows calls Query().
class ReportScreen : public TFbaseform {
public:
    struct Description {
        QString title;
        std::vector<ReportPage::Description> pages;
    };

    explicit ReportScreen(Description description, QWidget *parent = nullptr);

    void SetDays(const DateRange &days); // of every page
    void Query() { Page().Query(); }
    // What the two buttons do: the list in front, unless a screen knows better.
    virtual void Print();
    virtual void Export();

    ReportPage &Page(); // the one in front
    Grid &GetGrid() { return Page().GetGrid(Page().ListInFront()); }

    // A button of the screen's own, left of "打印".
    QPushButton *AddCommand(const QString &caption, const QString &icon, std::function<void()> action);

protected:
    QPushButton *printButton, *exportButton, *closeButton;

private:
    QString ListTitle(); // of the list in front; a list without one has that of the window
    QPushButton *AddIconButton(QBoxLayout *row, const QString &caption, const QString &icon,
                               std::function<void()> action);

    QHBoxLayout *commands_;
    QTabWidget *PageControl1;
};
