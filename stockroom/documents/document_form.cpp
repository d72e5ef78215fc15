/*
 * Puts two pages, each a dialog in its own right, into one tabbed form: the entry page is made
 * with the form, the query page when its tab is first opened. Closing takes a single path: a page
 * that rejects itself rejects the form instead, and the form first asks the entry page whether it
 * may close. Each switch to the second tab runs the query again.
 */
#include "stockroom/documents/document_form.h"

#include "stockroom/documents/document_entry.h"
#include "stockroom/documents/document_query.h"
#include "ui/forms/commands.h"

#include <QStackedWidget>
#include <QTabWidget>

namespace stockroom {

namespace {

// Leaving a page means leaving its form, which may refuse.
template <class Page> class PageOfForm : public Page {
public:
    PageOfForm(QDialog &form, const DocumentProfile &profile) : Page(profile), form_(form)
    {
        // A dialog is a window of its own by default; as a plain widget it can sit inside a tab.
        Page::setWindowFlags(Qt::Widget);
    }

    void reject() override { form_.reject(); }

private:
    QDialog &form_;
};

} // namespace

DocumentForm::DocumentForm(const DocumentProfile &profile)
    : TFbaseform(profile.title), entry_(new PageOfForm<DocumentEntry>(*this, profile))
{
    auto *tabs = new QTabWidget;
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 4, 0, 0);
    layout->addWidget(tabs);

    tabs->addTab(entry_, entry_->windowTitle());
    auto *queryTab = new QStackedWidget;
    tabs->addTab(queryTab, profile.word + "查询");
    // The profile is captured by reference, so it must outlive the form; those from
    // DocumentProfile::Of are static.
    connect(tabs, &QTabWidget::currentChanged, this, [=, this, &profile] {
        if (tabs->currentWidget() == queryTab) ShowErrorsOf([&] { ShowQuery(*queryTab, profile); });
    });
    setFocusProxy(entry_);
}

void DocumentForm::reject()
{
    if (MayClose()) TFbaseform::reject();
}

bool DocumentForm::MayClose() const { return entry_->MayClose(); }

// Its five lists take a while to make, so they wait until somebody wants them.
void DocumentForm::ShowQuery(QStackedWidget &tab, const DocumentProfile &profile)
{
    // An empty stack marks the first visit. The first widget added to a QStackedWidget becomes the
    // current one, so the cast below finds the query page.
    if (tab.count() == 0) tab.addWidget(new PageOfForm<DocumentQuery>(*this, profile));
    auto *query = static_cast<DocumentQuery *>(tab.currentWidget());
    query->setFocus();
    query->Query();
}

} // namespace stockroom
