/*
 * Shows a fixed table of the serving states and their meanings, with a single button to leave it.
 */
#include "screens/ordering/state_notes.h"

#include "ui/forms/entry_fields.h"

#include <QGridLayout>

StateNotes::StateNotes() : TFbaseform("菜品状态说明")
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(18);
    auto *rows = new QGridLayout;
    rows->setHorizontalSpacing(14);
    rows->setVerticalSpacing(10);
    // The first entry spells out std::pair because the list's type is deduced from it; the plain
    // braces after it follow that type.
    for (const auto &[state, meaning] : {std::pair{"即起", "菜品准备好后立即上菜"},
                                         {"急起", "需要加快制作的菜品"},
                                         {"叫起", "客人要求上菜的时候再上菜"},
                                         {"起菜", "即上菜"}})
        AddRow(rows, state, new ShownText(meaning));
    page->addLayout(rows);

    auto *buttons = new QHBoxLayout;
    buttons->addStretch();
    // As the default button it answers Enter too.
    AddCancelButton(buttons, "返回(Esc)")->setDefault(true);
    page->addLayout(buttons);
}
