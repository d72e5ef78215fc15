/*
 * Puts a filter bar above one tab for each list and keeps both in step with the question last
 * answered. Query() takes the question from the bar, fetches the rows of all lists, and only then
 * stores the question in asked_ and fills the grids. Choosing a row leads to ShowDetails(), which
 * fetches what belongs to it with that same asked_, even if the filters have changed since.
 * grids_, the lists of the description and the first tabs share one numbering.
 */
#include "ui/lists/report_page.h"

#include "ui/forms/commands.h"
#include "ui/forms/hourglass.h"
#include "ui/forms/page_tabs.h"
#include "ui/touch/touch_screen.h"

#include <QSplitter>
#include <QTabWidget>

namespace {

Grid *CountingGrid(std::vector<Column> columns, const QByteArray &key = {})
{
    // The columns must not be empty, since front() is read. A footer that the first column brings
    // along stays.
    if (columns.front().footer == Footer::None) columns.front().footer = Footer::Count;
    auto *grid = new Grid(std::move(columns), key);
    grid->SetRows({});
    return grid;
}

// High rows and page buttons leave no room for one list above the other.
QWidget *Together(const QString &title, QWidget *list, QWidget *details)
{
    if (IsTouchScreen()) {
        auto *tabs = new QTabWidget;
        tabs->addTab(list, title);
        tabs->addTab(details, "明细");
        return tabs;
    }
    auto *both = new QSplitter(Qt::Vertical);
    both->setChildrenCollapsible(false);
    both->addWidget(list);
    both->addWidget(details);
    both->setSizes({1000, 1000});
    return both;
}

} // namespace

ReportPage::ReportPage(Description description) : description_(std::move(description))
{
    filters_ = new ReportFilters(description_.filters, [this] {
        Query();
        for (Grid *grid : grids_) // on a touch screen an answer is read from its first page on
            if (IsTouchScreen() || !grid->Current()) grid->View().selectRow(0);
    });
    tabs_ = new PageTabs;
    for (const List &list : description_.lists) tabs_->addTab(MakeList(list), list.title);
    filters_->GreyWhenOld(*tabs_);
    // MakeList() fills grids_ and details_, so this must come after the tabs are made.
    for (Grid *grid : grids_) grid->SearchedBy(filters_->Search());
    for (const Below &below : details_) below.grid->SearchedBy(filters_->Search());

    connect(tabs_, &QTabWidget::currentChanged, this, [this] {
        if (onListTurned) onListTurned();
    });

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 8, 0, 0);
    layout->addWidget(filters_);
    layout->addWidget(tabs_, 1);
    if (!description_.note.isEmpty()) layout->addWidget(new ShownText(description_.note, "caption"));
    setFocusProxy(filters_);
}

QWidget *ReportPage::MakeList(const List &list)
{
    Grid *grid = CountingGrid(list.columns, list.key);
    grids_.push_back(grid);
    grid->SetEmptyText("设置好条件后，点击“" + description_.filters.button + "”。");
    if (list.dress) list.dress(*grid);
    if (list.details.empty()) return grid;

    QWidget *both = Together(list.title, grid, MakeDetails(list, grid));
    grid->OnChosen([this, grid] { ShowErrorsOf([&] { ShowDetails(*grid); }); });
    // Sets the captions once before the first query; after that they change only when a row is
    // chosen.
    ShowDetails(*grid);
    return both;
}

QWidget *ReportPage::MakeDetails(const List &list, Grid *above)
{
    auto *panel = new QWidget;
    auto *column = new QVBoxLayout(panel);
    column->setContentsMargins(0, 6, 0, 0);
    auto *heading = new ShownText({}, "header");
    auto *tabs = new PageTabs;
    column->addWidget(heading);
    column->addWidget(tabs, 1);
    if (list.details.size() > 1) heading->hide();
    for (const Detail &detail : list.details) {
        Grid *grid = CountingGrid(detail.columns);
        const int tab = tabs->addTab(grid, {});
        // The address of detail holds because it lies in description_, which is const and lives as
        // long as the page. The caption goes to both places: with one detail the heading shows it,
        // with several the tabs do.
        details_.push_back({&detail, above, grid, [=](const QString &caption) {
                                heading->setText(caption);
                                tabs->setTabText(tab, caption);
                            }});
    }
    return panel;
}

void ReportPage::AddTab(const QString &caption, QWidget *view) { tabs_->addTab(view, caption); }

size_t ReportPage::ListInFront() const
{
    const auto tab = size_t(tabs_->currentIndex());
    // Views from AddTab() stand behind the lists. With two lists and a chart in front, 2 < 2 fails
    // and list 0 is taken; the same happens without a tab, as -1 becomes a huge size_t.
    return tab < grids_.size() ? tab : 0;
}

QString ReportPage::Period() const
{
    const QString caption = description_.filters.range.caption;
    // Reads asked_ rather than the pickers, so a printed list names the time that it was fetched
    // for.
    return caption.isEmpty() || asked_.from.isEmpty() ? QString() : caption + asked_.from + " 至 " + asked_.to;
}

// Nothing on the screen changes before every answer is there.
void ReportPage::Query()
{
    const Hourglass busy;
    const Asked asked = filters_->Question();
    std::vector<Rows> answers;
    for (const List &list : description_.lists) answers.push_back(list.rows(asked));
    // ShowDetails() reads asked_, so it must be the new question before new rows can be chosen.
    asked_ = asked;
    for (size_t i = 0; i < grids_.size(); ++i) {
        if (const auto &caption = description_.lists[i].firstCaption) grids_[i]->SetCaption(0, caption(asked));
        grids_[i]->SetEmptyText("没有符合条件的记录。");
        grids_[i]->SetRows(std::move(answers[i]));
    }
    filters_->HasAnswered(asked);
    if (onAnswered) onAnswered();
}

void ReportPage::ShowDetails(const Grid &above)
{
    const Hourglass busy;
    const auto row = above.Current();
    for (const Below &below : details_) {
        if (below.above != &above) continue;
        below.setCaption(below.detail->caption(row ? &*row : nullptr));
        below.grid->SetRows({}); // a failure must not leave another row's details
        if (row) below.grid->SetRows(below.detail->rows(*row, asked_));
    }
}
