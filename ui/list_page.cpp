/*
 * Builds a list page from a Description and runs its three commands. Buttons, keys and the double
 * click share the same handlers, which ask for the right and the row checks before they call edit
 * or remove. After a change the rows are read again through Load; the constructor doesn't load
 * them.
 */
#include "ui/list_page.h"

#include "ui/boxes.h"
#include "ui/commands.h"
#include "ui/theme/theme.h"

#include <QScopeGuard>

RowCheck NotBuiltIn(const QByteArray &flag, const QString &refusal)
{
    // Flag and words are captured by copy, because the check outlives this call.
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
    return [=](const Row &) { return ShowConfirmBox(question) == 1; };
}

ListPage::ListPage(Description description) : description_(std::move(description))
{
    std::vector<Column> columns = description_.columns;
    // The list needs at least one column, as front() of an empty one is undefined.
    columns.front().footer = Footer::Count;
    grid_ = new Grid(columns, description_.key);
    grid_->SetEmptyText("还没有" + description_.what + "，点击“添加”可以新增。");
    grid_->SetTextColour(description_.textColour);
    grid_->setToolTip(description_.hint);

    const auto command = [this](void (ListPage::*action)()) {
        return [this, action] {
            // The guard runs however the action ends, also on an early return or a thrown Error.
            const auto backToTheList = qScopeGuard([this] { grid_->setFocus(); });
            (this->*action)();
        };
    };
    auto *bar = new QHBoxLayout;
    const auto addButton = [&](const QString &caption, const QString &icon, void (ListPage::*action)()) {
        auto *button = new QPushButton(ThemeIcon(icon), caption);
        // In a dialog an auto-default button would take Enter, which here is to change the chosen
        // row.
        button->setAutoDefault(false);
        OnClick(button, command(action));
        bar->addWidget(button);
    };
    addButton("添加", "list-add", &ListPage::Add);
    addButton("修改", "document-edit", &ListPage::Change);
    addButton("删除", "edit-delete", &ListPage::Remove);
    bar->addStretch();
    grid_->OnKey(Qt::Key_Return, command(&ListPage::Change));
    grid_->OnKey(Qt::Key_Delete, command(&ListPage::Remove));
    if (description_.opensOnDoubleClick) grid_->OnDoubleClick(command(&ListPage::Change));

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 8, 0, 0);
    layout->addWidget(grid_); // first, so that it gets the focus when the page is shown
    layout->insertLayout(0, bar);
}

void ListPage::Load() { grid_->SetRows(description_.rows()); }

void ListPage::Add()
{
    if (!CheckRight(description_.right)) return;
    if (description_.mayAdd) description_.mayAdd();
    ShowChanged(description_.edit(nullptr));
}

void ListPage::Change()
{
    const auto row = grid_->Current();
    // Without rowBeforeRight the right is asked even when no row is chosen.
    if (!row && description_.rowBeforeRight) return;
    if (!CheckRight(description_.right) || !row) return;
    if (description_.mayChange && !description_.mayChange(*row)) return;
    // The pointer is to a local copy and holds only while edit runs.
    ShowChanged(description_.edit(&*row));
}

void ListPage::Remove()
{
    if (!CheckRight(description_.right)) return;
    const auto row = grid_->Current();
    // all_of stops at the first false, so a question placed last comes only after the other checks
    // have passed.
    if (!row || !std::ranges::all_of(description_.mayRemove, [&](const RowCheck &may) { return may(*row); })) return;
    description_.remove(*row);
    Load();
}

void ListPage::ShowChanged(const std::optional<QString> &key)
{
    if (!key) return;
    // The rows are read first, since a new key isn't in the old ones.
    Load();
    grid_->GoTo(*key);
}
