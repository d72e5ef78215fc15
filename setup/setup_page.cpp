/*
 * Common ground of the settings pages: it places lists and other content on tabs, and follows the
 * tab in front. Every change of tab, outer or inner, ends in PageControl1Change, which moves the
 * focus proxy and passes on the help lines.
 */
#include "setup/setup_page.h"

#include <QTabWidget>

QStringList HelpText(const QString &topic, const QString &explanation, const QString &hint)
{
    return {"[" + topic + "]说明：", "    " + explanation, "操作提示：", "    " + hint};
}

SetupPage::SetupPage(const QString &title) : TFbaseform(title), PageControl1(new QTabWidget), tabs_{PageControl1}
{
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(PageControl1);
    resize(1000, 620); // as a window of its own
    connect(PageControl1, &QTabWidget::currentChanged, this, [this] { PageControl1Change(); });
}

ListPage &SetupPage::AddList(ListPage::Description description)
{
    lists_.push_back(new ListPage(std::move(description)));
    ListPage &list = *lists_.back();
    list.setFocusProxy(&list.GetGrid());
    AddTab(list.GetDescription().title, &list, list.GetDescription().help);
    return list;
}

void SetupPage::AddTab(const QString &title, QWidget *content, const QStringList &help)
{
    // Must be stored before addTab: the first tab added to a QTabWidget becomes current at once,
    // and the signal then looks up this help.
    help_[content] = help;
    tabs_.back()->addTab(content, title);
}

void SetupPage::AddInnerTabs(const QString &title)
{
    auto *inner = new QTabWidget;
    connect(inner, &QTabWidget::currentChanged, this, [this] { PageControl1Change(); });
    PageControl1->addTab(inner, title);
    // From here on AddTab fills the inner tabs, because it adds to the last entry.
    tabs_.push_back(inner);
}

void SetupPage::GoToFirstTab()
{
    for (QTabWidget *tabs : tabs_) tabs->setCurrentIndex(0);
}

void SetupPage::FormShow()
{
    for (ListPage *list : lists_) list->Load();
    // Loading changes no tab and so sends no signal; the focus and help are therefore set by hand.
    PageControl1Change();
}

void SetupPage::PageControl1Change()
{
    // Goes down through nested tabs to the content in front. An empty tab widget gives null, which
    // ends the loop, clears the focus proxy and yields empty help.
    QWidget *shown = PageControl1;
    while (auto *tabs = qobject_cast<QTabWidget *>(shown)) shown = tabs->currentWidget();
    setFocusProxy(shown);
    if (NotifyConfigHub) NotifyConfigHub(help_[shown]);
}
