#include "stockroom/documents/document_form.h"

#include "stockroom/documents/document_entry.h"
#include "stockroom/documents/document_query.h"
#include "ui/forms/commands.h"

#include <QStackedWidget>
#include <QTabWidget>

namespace stockroom {

DocumentForm::DocumentForm(const DocumentProfile &profile) : TFbaseform(profile.title)
{
    auto *tabs = new QTabWidget;
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 4, 0, 0);
    layout->addWidget(tabs);

    auto *entry = new DocumentEntry(profile);
    tabs->addTab(AsPage(entry), entry->windowTitle());
    auto *queryTab = new QStackedWidget;
    tabs->addTab(queryTab, profile.word + "查询");
    connect(tabs, &QTabWidget::currentChanged, this, [=, this, &profile] {
        if (tabs->currentWidget() == queryTab) ShowErrorsOf([&] { ShowQuery(*queryTab, profile); });
    });
    setFocusProxy(entry);
}

QWidget *DocumentForm::AsPage(TFbaseform *page)
{
    page->setWindowFlags(Qt::Widget);
    connect(page, &QDialog::rejected, this, &QDialog::reject);
    return page;
}

// Its five lists take a while to make, so they wait until somebody wants them.
void DocumentForm::ShowQuery(QStackedWidget &tab, const DocumentProfile &profile)
{
    if (tab.count() == 0) tab.addWidget(AsPage(new DocumentQuery(profile)));
    auto *query = static_cast<DocumentQuery *>(tab.currentWidget());
    query->setFocus();
    query->Query();
}

} // namespace stockroom
