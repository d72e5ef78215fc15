#include "setup/setup_page.h"

#include <QTabWidget>

QStringList HelpText(const QString &topic, const QString &explanation, const QString &hint)
{
    return {"[" + topic + "]说明：", "    " + explanation, "操作提示：", "    " + hint};
}

SetupPage::SetupPage(const QString &title) : TFbaseform(title), PageControl1(new QTabWidget)
{
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(PageControl1);
    resize(1000, 620); // as a window of its own
    connect(PageControl1, &QTabWidget::currentChanged, this, [this] { PageControl1Change(); });
}

void SetupPage::AddList(ListPage::Description description)
{
    lists_.push_back(new ListPage(std::move(description)));
    PageControl1->addTab(lists_.back(), lists_.back()->GetDescription().title);
}

void SetupPage::FormShow()
{
    for (ListPage *list : lists_) list->Load();
    PageControl1Change();
}

void SetupPage::PageControl1Change()
{
    ListPage *shown = lists_[PageControl1->currentIndex()];
    setFocusProxy(&shown->GetGrid());
    if (NotifyConfigHub) NotifyConfigHub(shown->GetDescription().help);
}
