#pragma once

#include "screens/setup_variant.h"
#include "ui/forms/tfbaseform.h"
#include "ui/lists/list_page.h"

#include <map>

class QTabWidget;

// The four lines that explain a list: what it is for, and a hint on its use.
QStringList HelpText(const QString &topic, const QString &explanation, const QString &hint);

// A page of the settings hub with a list on each tab. The same page also runs as a window of its own.
class SetupPage : public TFbaseform {
public:
    explicit SetupPage(const QString &title, const SetupVariant &variant = {});

    void Need(const Right &right); // with which it was opened
    virtual void FormShow();       // before it is shown, each time

    // Given by the hub: shows what the tab in front explains.
    std::function<void(const QStringList &lines)> NotifyConfigHub;

protected:
    ListPage &AddList(ListPage::Description description);
    ListPage &AddList(ListPage *list);
    void AddTab(const QString &title, QWidget *content, const QStringList &help);
    void AddInnerTabs(const QString &title); // what is added from here on stands on tabs inside this one
    void GoToFirstTab();                     // of the inner ones, too

    const SetupVariant variant;
    QTabWidget *PageControl1;

private:
    void FollowTabs(QTabWidget &tabs);
    void PageControl1Change(); // the list in front is read anew: what another one changed may stand in it

    bool isOpen_ = false;
    std::vector<QTabWidget *> tabs_; // the innermost is the last
    std::map<QWidget *, QStringList> help_;
    std::vector<ListPage *> lists_;
};
