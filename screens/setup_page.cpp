/*
 * Builds a settings page out of tabs and keeps the tab in front up to date. Derived pages add
 * lists, other content or a level of inner tabs; FormShow then opens the page. From then on each
 * change of tab finds the innermost widget in front, gives it the focus, loads it if it is a list,
 * and passes its help lines to the hub.
 */
#include "screens/setup_page.h"

#include "ui/forms/commands.h"
#include "ui/forms/page_tabs.h"

QStringList HelpText(const QString &topic, const QString &explanation, const QString &hint)
{
    return {"[" + topic + "]说明：", "    " + explanation, "操作提示：", "    " + hint};
}

SetupPage::SetupPage(const QString &title, const SetupVariant &variant)
    : TFbaseform(title), variant(variant),
      PageControl1(variant.helpText ? new QTabWidget : new PageTabs), // in the hub it names the page
      tabs_{PageControl1}
{
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(PageControl1);
    resize(1000, 620); // as a window of its own
    FollowTabs(*PageControl1);
}

void SetupPage::FollowTabs(QTabWidget &tabs)
{
    connect(&tabs, &QTabWidget::currentChanged, this, [this] {
        // Adding the first tab already changes the current index. Until FormShow has set isOpen_,
        // such changes must not load any list.
        if (isOpen_) ShowErrorsOf([this] { PageControl1Change(); });
    });
}

ListPage &SetupPage::AddList(ListPage::Description description)
{
    // The variant decides on the grid keys, whatever the description says.
    description.gridKeys = variant.gridKeys;
    return AddList(new ListPage(std::move(description)));
}

ListPage &SetupPage::AddList(ListPage *list)
{
    lists_.push_back(list);
    list->setFocusProxy(&list->GetGrid());
    AddTab(list->GetDescription().title, list, list->GetDescription().help);
    return *list;
}

void SetupPage::AddTab(const QString &title, QWidget *content, const QStringList &help)
{
    help_[content] = help;
    // Tabs go into the innermost level, so AddInnerTabs has to be called before the tabs that
    // belong inside it.
    tabs_.back()->addTab(content, title);
}

void SetupPage::AddInnerTabs(const QString &title)
{
    auto *inner = new QTabWidget;
    FollowTabs(*inner);
    PageControl1->addTab(inner, title);
    tabs_.push_back(inner);
}

void SetupPage::GoToFirstTab()
{
    for (QTabWidget *tabs : tabs_) tabs->setCurrentIndex(0);
}

void SetupPage::Need(const Right &right)
{
    // Reaches only the lists added so far, so it must be called after the page is built.
    for (ListPage *list : lists_) list->Need(right);
}

void SetupPage::FormShow()
{
    isOpen_ = true;
    // Showing the page changes no tab, so the one in front is loaded here explicitly.
    PageControl1Change();
}

void SetupPage::PageControl1Change()
{
    // Goes down through nested tab widgets until something else is in front. An empty tab widget
    // yields null, which ends the loop as well.
    QWidget *shown = PageControl1;
    while (auto *tabs = qobject_cast<QTabWidget *>(shown)) shown = tabs->currentWidget();
    setFocusProxy(shown);
    if (auto *list = dynamic_cast<ListPage *>(shown)) list->Load();
    if (NotifyConfigHub && variant.helpText) NotifyConfigHub(help_[shown]);
}
