/*
 * Turns a Description into a working list: the constructor builds the grid, its keys, the menu,
 * the buttons, the filters and a ListPage for each detail. Every command goes through AndBack,
 * which holds the right while it runs and then returns the focus. Commands on a row check the
 * right, read the list anew, find the row by its id and work on that fresh copy; afterwards the
 * list is loaded again. Choosing a row loads the details, whose rows are asked for with the
 * current row above.
 */
#include "ui/lists/list_page.h"

#include "core/setting_log.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/popup_menu.h"
#include "ui/theme/theme.h"

#include <QScopeGuard>
#include <QSplitter>

namespace {

QWidget *Headed(QLabel *heading, QWidget *list)
{
    auto *panel = new QWidget;
    auto *column = new QVBoxLayout(panel);
    column->setContentsMargins(0, 6, 0, 0);
    column->addWidget(heading);
    column->addWidget(list, 1);
    return panel;
}

QString NoneYet(const QString &what, bool canBeAdded)
{
    return "还没有" + what + (canBeAdded ? "，点击“添加”可以新增。" : "。");
}

} // namespace

// The flag and the words are copied into the check, so it can outlive the caller's strings. It
// ends either in true or in an Error, never in a silent false.
RowCheck NotBuiltIn(const QByteArray &flag, const QString &refusal)
{
    return [=](const Row &row) {
        if (row.Flag(flag)) throw Error(refusal);
        return true;
    };
}

RowCheck NotUsed(std::function<void(const Row &)> rule)
{
    return [rule = std::move(rule)](const Row &row) {
        rule(row);
        return true;
    };
}

RowCheck Confirmed(const QString &question)
{
    return Confirmed([=](const Row &) { return question; });
}

// The question is put together when the check runs, from the row as just read. Any other answer
// gives false, which ends the command without a message.
RowCheck Confirmed(std::function<QString(const Row &)> question)
{
    return [question = std::move(question)](const Row &row) {
        return ShowCautionBox(question(row)) == BoxAnswer::Confirmed;
    };
}

ListPage::ListPage(Description description) : description_(std::move(description))
{
    // Changed in a copy: the count under the first column is for the grid, while description_
    // keeps the columns as they were given. There must be at least one.
    std::vector<Column> columns = description_.columns;
    columns.front().footer = Footer::Count;
    grid_ = new Grid(columns, description_.key);
    grid_->SetEmptyText(NoneYet(description_.what, Adds()));
    grid_->SetTextColour(description_.textColour);
    grid_->setToolTip(description_.hint);
    if (Changes()) {
        const auto change = AndBack([this] { Change(); });
        if (description_.gridKeys) grid_->OnKey(Qt::Key_Return, change);
        if (description_.opensOnDoubleClick) grid_->OnDoubleClick(change);
    }
    if (description_.remove && description_.gridKeys) grid_->OnKey(Qt::Key_Delete, AndBack([this] { Remove(); }));

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 8, 0, 0);
    if (description_.details.empty())
        layout->addWidget(grid_); // first, so that it gets the focus when the page is shown
    else layout->addWidget(MakeDetails());
    if (description_.menu || !description_.menuCommands.empty()) AddMenu();
    // Such a page gets neither buttons nor filters, so buttons_ and filters_ stay null: AddToBar
    // and Filters() can't be used on it.
    if (description_.menu && description_.menu->replacesButtons) {
        layout->setContentsMargins(0, 0, 0, 0);
        return;
    }
    // The stretch alone makes a count of 1, so an empty bar is dropped. Filters on a line of their
    // own are already at place 0 of the layout by then; putting the buttons at 0 moves them down,
    // between buttons and list.
    if (QBoxLayout *buttons = MakeButtons(); buttons->count() > 1) layout->insertLayout(0, buttons_ = buttons);
    else delete buttons;
}

// The stretch marks the end of the buttons, and the search for it relies on its being there. After
// three buttons it is at place 3: the widget goes to 3 and the stretch moves to 4.
void ListPage::AddToBar(QWidget *widget)
{
    int place = 0;
    while (!buttons_->itemAt(place)->spacerItem()) ++place;
    buttons_->insertWidget(place, widget);
}

// The guard gives the focus back even when the action throws. The right is read when the action
// runs, not when it is wrapped, so one that Need sets later still counts.
std::function<void()> ListPage::AndBack(std::function<void()> action)
{
    return [this, action = std::move(action)] {
        const auto back = qScopeGuard([this] { grid_->setFocus(); });
        const RightInUse right(description_.right);
        action();
    };
}

QBoxLayout *ListPage::MakeButtons()
{
    auto *bar = new QHBoxLayout;
    const auto add = [&](const QString &caption, const QString &icon, std::function<void()> action) {
        auto *button = PlainButton(caption, AndBack(std::move(action)));
        button->setIcon(ThemeIcon(icon));
        bar->addWidget(button);
    };
    if (Adds()) add("添加", "plus", [this] { Add(); });
    if (Changes()) add("修改", "pencil", [this] { Change(); });
    if (description_.remove) add("删除", "bin", [this] { Remove(); });
    for (const Command &command : description_.commands)
        add(command.caption, command.icon, [=, this] { Run(command); });
    if (description_.printsAndExports) {
        add("打印", "print", [this] { printgrid(*grid_, description_.title); });
        add("导出", "export", [this] { ExportGridToXls(*grid_, description_.title); });
    }
    bar->addStretch();
    if (!description_.filters.empty() || description_.search) {
        filters_ = new ListFilters(*grid_, description_.filters, description_.search);
        const bool needOwnLine = description_.filters.size() > 1;
        // Needs the page's layout, so the constructor has to set it before it calls this.
        if (needOwnLine) static_cast<QBoxLayout *>(layout())->insertWidget(0, filters_, 0, Qt::AlignLeft);
        else bar->addWidget(filters_);
    }
    return bar;
}

// Puts this list and its details into splitters, with a ListPage for each detail. Details can have
// details of their own, as each page builds them from its own description.
QWidget *ListPage::MakeDetails()
{
    const bool isBeside = !description_.heading.isEmpty();
    auto *all = new QSplitter(isBeside ? Qt::Horizontal : Qt::Vertical), *below = new QSplitter;
    for (Detail &detail : description_.details) {
        auto *caption = new ShownText({}, "header");
        // To be set before the page is made, since ListPage takes a copy of the description. With
        // no row above, the detail is empty.
        detail.list.rows = [this, rows = detail.rows] {
            const auto above = grid_->Current();
            return above ? rows(*above) : Rows();
        };
        details_.push_back({caption, new ListPage(detail.list)});
        details_.back().list->above_ = [this] {
            return description_.what + "：" + description_.columns.front().Text(*grid_->Current());
        };
        // A detail that can't be edited itself opens the row above on a double click, with the
        // right of this page.
        if (description_.edit && !detail.list.edit) // its rows are changed with the one above
            details_.back().list->GetGrid().OnDoubleClick(AndBack([this] { Change(); }));
        below->addWidget(Headed(caption, details_.back().list));
    }
    grid_->OnChosen([this] { ShowErrorsOf([this] { ShowDetails(); }); });
    all->setChildrenCollapsible(false);
    all->addWidget(isBeside ? Headed(new ShownText(description_.heading, "header"), grid_) : grid_);
    all->addWidget(below);
    // Only the ratio matters: side by side the list gets 2750 of 6000 parts, about 46 %, and above
    // the details 2 of 5.
    all->setSizes(isBeside ? QList{2750, 3250} : QList{2000, 3000}); // details are usually longer
    return all;
}

// details_ and description_.details have the same order, so one index serves both. The caption is
// asked for even without a row above, the rows are not.
void ListPage::ShowDetails()
{
    const auto above = grid_->Current();
    for (size_t i = 0; i < details_.size(); ++i) {
        details_[i].caption->setText(description_.details[i].caption(above ? &*above : nullptr));
        details_[i].list->Load();
    }
}

void ListPage::AddMenu()
{
    OfferMenu(*grid_, [this](PopupMenu &menu) {
        // With menuCommands but no menu, the usual captions are taken.
        const Menu captions = description_.menu.value_or(Menu());
        if (Adds()) menu.Add(captions.add, AndBack([this] { Add(); }));
        if (Changes()) menu.Add(captions.change, AndBack([this] { Change(); }));
        if (description_.remove) menu.Add(captions.remove, AndBack([this] { Remove(); }));
        menu.addSeparator();
        for (const Command &command : description_.menuCommands)
            menu.Add(command.caption, AndBack([=, this] { Run(command); }));
    });
}

// A right that the list already has stays. What is passed on is this page's own right, so the
// details follow their list and not the window.
void ListPage::Need(const Right &right)
{
    if (description_.right.position == 0) description_.right = right;
    for (const Below &detail : details_) detail.list->Need(description_.right);
}

void ListPage::Load()
{
    // To be remembered before SetRows replaces the rows. The filters come first, so that the new
    // rows meet the options that are offered now.
    const auto chosen = grid_->Current();
    if (filters_) filters_->Load();
    grid_->SetRows(description_.rows());
    if (chosen) ChooseSame(*chosen);
    // No rows at all and none left by the filters are different messages; only the first may
    // suggest adding one.
    grid_->SetEmptyText(grid_->AllRows().empty() ? NoneYet(description_.what, Adds())
                                                 : "没有符合条件的" + description_.what + "。");
}

// Its code may be another row's by now, its id never is.
void ListPage::ChooseSame(const Row &row)
{
    // Found by id, then gone to by the key it has now: a row whose code was changed from 5 to 7
    // stays chosen.
    const Rows &rows = grid_->GetRows();
    const auto same = std::ranges::find(rows, row.Id(), [](const Row &one) { return one.Id(); });
    grid_->GoTo(same == rows.end() ? QString() : same->Text(description_.key));
}

// Another station may have changed the chosen row, or deleted it and given its code to a new one.
std::optional<Row> ListPage::ReadChosen()
{
    const auto shown = grid_->ForCommand();
    if (!shown) return {};
    Load();
    // AllRows and not GetRows: a change elsewhere may have moved the row out of the filter, and
    // that must not be reported as deleted.
    const Rows &rows = grid_->AllRows();
    const auto same = std::ranges::find_if(rows, [id = shown->Id()](const Row &row) { return row.Id() == id; });
    if (same == rows.end()) throw Error("所选的" + description_.what + "已被其他操作员删除！");
    return *same;
}

void ListPage::Add()
{
    if (!CheckRight(description_.right)) return;
    if (description_.mayAdd) description_.mayAdd();
    ShowChanged(description_.edit(nullptr));
}

void ListPage::Change()
{
    // Has to stand before the right is checked, or an empty list would ask for it.
    if (!grid_->Current() && description_.rowBeforeRight) return;
    if (!CheckRight(description_.right)) return;
    const auto row = ReadChosen();
    if (!row || (description_.mayChange && !description_.mayChange(*row))) return;
    ShowChanged(description_.edit(&*row));
}

void ListPage::Remove()
{
    if (!CheckRight(description_.right)) return;
    const auto row = ReadChosen();
    // The checks run in their order and stop at the first false, so a question put last isn't
    // asked about a row that can't be removed anyway.
    if (!row || !std::ranges::all_of(description_.mayRemove, [&](const RowCheck &may) { return may(*row); })) return;
    try {
        grid_->GoOnAfter([&] {
            // The words are made before the row is removed, while the row above a detail can still
            // be named.
            const SettingLog log("删除" + description_.what, description_.isToldByRule ? QString() : InWords(*row));
            description_.remove(SeenRow::From(*row, description_.key));
            Load();
        });
    } catch (const Error &) {
        Load(); // it says what is there by now
        throw;
    }
}

// With what it belongs to, by their captions.
QString ListPage::InWords(const Row &row) const
{
    // Empty texts and "否" are left out. Columns 编号 "01", 名称 "早餐" and 停用 "否" give "编号：01，名称：早餐"; in
    // a detail the row above comes first.
    if (description_.inWords) return description_.inWords(row);
    QStringList words;
    if (above_) words << above_();
    for (const Column &column : description_.columns)
        if (const QString text = column.Text(row); !text.isEmpty() && text != "否")
            words << column.caption + "：" + text;
    return words.join("，");
}

void ListPage::Run(const Command &command)
{
    if (!CheckRight(description_.right)) return;
    const auto row = ReadChosen();
    if (!row) return;
    command.run(*row);
    Load();
}

// Without a key, the row chosen before stays chosen, as Load sees to that; with one, the list goes
// to the row just added or changed.
void ListPage::ShowChanged(const std::optional<QString> &key)
{
    Load(); // also after a refusal
    if (key) grid_->GoTo(*key);
}
