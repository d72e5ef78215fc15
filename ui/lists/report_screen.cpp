/*
 * Sets a title bar with buttons above a tab for each page description, and passes printing,
 * exporting and queries on to the page in front. Page() is the way to it; from there ListInFront()
 * picks the grid and its title. Every tab must hold a ReportPage, and there must be at least one,
 * because the tabs' widgets are cast without a check.
 */
#include "ui/lists/report_screen.h"

#include "ui/forms/page_tabs.h"
#include "ui/theme/theme.h"

#include <QScreen>
#include <QTabWidget>

namespace {

constexpr QSize usualSize(1340, 680);

} // namespace

ReportScreen::ReportScreen(Description description, QWidget *parent)
    : TFbaseform(description.title, parent), commands_(new QHBoxLayout), PageControl1(new PageTabs)
{
    auto *title = new QLabel(description.title);
    title->setProperty("role", "title");
    auto *bar = new QHBoxLayout;
    bar->addWidget(title, 1);
    bar->addLayout(commands_);
    // Print() and Export() are virtual and called at the click, so a derived screen's own version
    // runs.
    printButton = AddIconButton(bar, "打印", "print", [this] { Print(); });
    exportButton = AddIconButton(bar, "导出", "export", [this] { Export(); });
    closeButton = AddIconButton(bar, "退出", "leave", [this] { reject(); });

    for (const ReportPage::Description &page : description.pages) PageControl1->addTab(new ReportPage(page), page.tab);

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(14, 10, 14, 8);
    layout->addLayout(bar);
    layout->addWidget(PageControl1, 1);
    setWindowFlag(Qt::WindowMaximizeButtonHint);
    // On a screen with 1280 by 1000 free, the window becomes 1280 by 680.
    resize(usualSize.boundedTo(screen()->availableSize()));
    // The focus passes from the page to its filter bar and on to the search box or, without one,
    // the button.
    Page().setFocus();
}

QPushButton *ReportScreen::AddIconButton(QBoxLayout *row, const QString &caption, const QString &icon,
                                         std::function<void()> action)
{
    QPushButton *button = AddButton(row, caption, std::move(action));
    button->setIcon(ThemeIcon(icon));
    return button;
}

QPushButton *ReportScreen::AddCommand(const QString &caption, const QString &icon, std::function<void()> action)
{
    return AddIconButton(commands_, caption, icon, std::move(action));
}

ReportPage &ReportScreen::Page() { return *static_cast<ReportPage *>(PageControl1->currentWidget()); }

void ReportScreen::SetDays(const DateRange &days)
{
    for (int page = 0; page < PageControl1->count(); ++page)
        static_cast<ReportPage *>(PageControl1->widget(page))->Filters().SetDays(days);
}

QString ReportScreen::ListTitle()
{
    const QString title = Page().GetDescription().lists[Page().ListInFront()].title;
    return title.isEmpty() ? windowTitle() : title;
}

void ReportScreen::Print() { printgrid(GetGrid(), ListTitle(), Page().Period()); }

void ReportScreen::Export() { ExportGridToXls(GetGrid(), ListTitle()); }
