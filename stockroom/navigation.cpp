/*
 * Turns the table from MenuPages() into widgets. The constructor walks it once, adding a page of
 * entry buttons to the stack and a checkable button for that page at the left. A left button turns
 * the stack, and an entry button hands its MenuEntry to the open callback; no form is built here.
 */
#include "stockroom/navigation.h"

#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

#include <QStackedWidget>

namespace stockroom {

namespace {

constexpr int pageButton = 170, entryButton = 260; // widths
constexpr QSize pictureSize(32, 32);

QPushButton *LargeButton(const QString &caption, const QString &icon, int width)
{
    auto *button = new QPushButton(ThemeIcon(icon), caption);
    button->setAutoDefault(false);
    button->setProperty("role", "tile");
    button->setFixedWidth(width);
    button->setIconSize(pictureSize);
    return button;
}

// Two columns, each filled from the top.
QWidget *MakePage(const MenuPage &menu, const Navigation::Open &open)
{
    auto *page = new QWidget;
    page->setObjectName(menu.name);
    auto *buttons = new QGridLayout(page);
    buttons->setContentsMargins(0, 40, 0, 0);
    buttons->setSpacing(24);
    buttons->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
    // Rounds up, so an odd count leaves the second column one short. The eight entries of 库存管理
    // give (8 + 1) / 2 = 4 rows, and place 5 lands in row 1 of column 1. An empty page gives 0
    // rows, but then the loop that divides by it never runs.
    const int rows = (int(menu.entries.size()) + 1) / 2;
    int place = 0;
    for (const MenuEntry &entry : menu.entries) {
        QPushButton *button = LargeButton(entry.caption, entry.icon, entryButton);
        // Copies both the entry and the callback, since the table is gone once the constructor
        // ends.
        OnClick(button, [=] { open(entry); });
        buttons->addWidget(button, place % rows, place / rows);
        ++place;
    }
    return page;
}

} // namespace

Navigation::Navigation(const Open &open)
{
    auto *layout = new QHBoxLayout(this);
    auto *choices = new QVBoxLayout;
    auto *pages = new QStackedWidget;
    layout->setContentsMargins(24, 0, 24, 0);
    layout->addLayout(choices);
    layout->addWidget(pages, 1);
    choices->setContentsMargins(0, 40, 0, 0);
    choices->setSpacing(8);

    for (const MenuPage &menu : MenuPages()) {
        const int page = pages->addWidget(MakePage(menu, open));
        QPushButton *button = LargeButton(menu.caption, menu.icon, pageButton);
        button->setCheckable(true);
        button->setAutoExclusive(true);
        button->setChecked(page == 0);
        // The button that is released signals too, so only the one going down turns the page.
        // Connected after setChecked, because the stack shows its first page anyway.
        connect(button, &QPushButton::toggled, pages, [=](bool isDown) {
            if (isDown) pages->setCurrentIndex(page);
        });
        choices->addWidget(button);
    }
    choices->addStretch();
}

} // namespace stockroom
