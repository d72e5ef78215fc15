/*
 * Clicks on buttons, menu entries, tabs and cells as an operator would, found by what is written
 * on them. The public functions look for the target and work out a point on it. ClickAt and
 * DoubleClickAt pass that point through Reach, which brings the window up, scrolls to the widget
 * and fails the test if something else lies there. The click then goes to the window, not to the
 * widget, so Qt itself decides who gets it. If `touchTestScreen` is set, it takes the place of the
 * left mouse button.
 */
#include "tests/support/mouse.h"

#include "tests/support/hands.h"
#include "tests/support/test_screen.h"

#include <QAbstractItemView>
#include <QCheckBox>
#include <QComboBox>
#include <QMenu>
#include <QMenuBar>
#include <QRadioButton>
#include <QScrollArea>
#include <QTabBar>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

// Without the mark of its letter and the key behind it.
QString Plain(const QString &caption) { return caption.section('\t', 0, 0).remove('&').trimmed(); }

// Shows the window, makes it active and settles its layout, in this order, since showing it can
// cause new layout requests.
void BringUp(QWidget &widget)
{
    QWidget &window = *widget.window();
    if (!window.isVisible()) window.show();
    // Popups and windows that refuse the focus don't become active, and waiting for them would
    // fail the test.
    const bool takesFocus = window.windowType() != Qt::Popup &&
                            !window.windowFlags().testFlag(Qt::WindowDoesNotAcceptFocus);
    if (takesFocus && !window.isActiveWindow()) {
        window.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&window)) << window.windowTitle().toStdString();
    }
    // Layout changes wait in the event queue. Without this, positions could be worked out from the
    // old geometry.
    QApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
}

// Where the point lies in the widget's window; nothing when the mouse would hit something else there.
std::optional<QPoint> Reach(QWidget &widget, const QPoint &point)
{
    // A hand takes its time, also in a window that the last click opened.
    QTest::lastMouseTimestamp += QTest::mouseDoubleClickInterval;
    BringUp(widget);
    // Goes through all scroll areas around the widget, since one may lie inside another.
    for (QWidget *outer = widget.parentWidget(); outer && !widget.isWindow(); outer = outer->parentWidget())
        if (auto *scrolled = qobject_cast<QScrollArea *>(outer)) scrolled->ensureWidgetVisible(&widget);
    QWidget &window = *widget.window();
    const QPoint place = widget.mapTo(&window, point);
    const QWidget *hit = window.childAt(place);
    // A hit on a child counts as well, such as a label inside the widget. A widget that is itself
    // the window needs no check.
    if (&widget == &window || hit == &widget || widget.isAncestorOf(hit)) return place;
    ADD_FAILURE() << "the mouse can't reach this " << typeid(widget).name() << " in "
                  << window.windowTitle().toStdString();
    return {};
}

QAbstractButton *FindButton(QWidget &form, const QString &caption)
{
    for (QAbstractButton *button : form.findChildren<QAbstractButton *>()) {
        // Both captions are stripped, so "&Save" is found as "Save". Hidden or disabled buttons
        // are passed over, and a usable one with the same caption is found behind them.
        const bool isIt = Plain(button->text()) == Plain(caption) || button->objectName() == caption;
        if (isIt && button->isVisibleTo(&form) && button->isEnabled()) return button;
    }
    return nullptr;
}

QPoint PlaceOn(QAbstractButton &button)
{
    BringUp(button);
    const bool hasBox = qobject_cast<QCheckBox *>(&button) || qobject_cast<QRadioButton *>(&button);
    // A tick box reacts on its mark and text, not on the empty space behind them. In a wide one
    // the middle may miss, so the click goes to the mark at the left.
    return hasBox ? QPoint(8, button.height() / 2) : button.rect().center();
}

// The entries that lead to the one with this caption, itself the last.
QList<QAction *> WayTo(const QWidget &menu, const QString &caption)
{
    // Searches depth first. For "Print" in the submenu "File" the result is File, Print. An entry
    // that opens a submenu is a step on the way, not a goal, and a hidden or disabled one closes
    // the way to all below it.
    for (QAction *entry : menu.actions()) {
        if (!entry->isVisible() || !entry->isEnabled()) continue;
        if (!entry->menu() && (Plain(entry->text()) == Plain(caption) || entry->objectName() == caption))
            return {entry};
        if (const auto below = entry->menu() ? WayTo(*entry->menu(), caption) : QList<QAction *>(); !below.isEmpty())
            return QList{entry} + below;
    }
    return {};
}

// Clicks one entry after the other, each in the menu that the one before opened. After the last
// entry `menu` is null, but then the loop is over.
void Follow(QWidget *menu, const QList<QAction *> &way)
{
    for (QAction *entry : way) {
        BringUp(*menu);
        QMenu *below = entry->menu();
        const auto *bar = qobject_cast<QMenuBar *>(menu);
        ClickAt(*menu, (bar ? bar->actionGeometry(entry) : static_cast<QMenu *>(menu)->actionGeometry(entry)).center());
        if (below) {
            // The next entry has no place to click on until its menu is open.
            ASSERT_TRUE(QTest::qWaitFor([=] { return below->isVisible(); })) << entry->text().toStdString();
        }
        menu = below;
    }
}

bool ClickEntry(QWidget &form, const QString &caption)
{
    for (QMenuBar *bar : form.findChildren<QMenuBar *>()) {
        const auto way = WayTo(*bar, caption);
        if (way.isEmpty()) continue;
        Follow(bar, way);
        return true;
    }
    for (QMenu *menu : form.findChildren<QMenu *>()) { // of a button or a tray icon
        const auto way = WayTo(*menu, caption);
        if (way.isEmpty()) continue;
        // Opened at the form's corner, without a click on the button or icon it belongs to.
        menu->popup(form.mapToGlobal(QPoint()));
        Follow(menu, way);
        return true;
    }
    return false;
}

bool ClickTab(QWidget &form, const QString &caption)
{
    for (QTabBar *bar : form.findChildren<QTabBar *>()) {
        for (int tab = 0; bar->isVisibleTo(&form) && tab < bar->count(); ++tab) {
            if (Plain(bar->tabText(tab)) != Plain(caption)) continue;
            BringUp(*bar);
            ClickAt(*bar, bar->tabRect(tab).center());
            return true;
        }
    }
    return false;
}

QList<QAbstractItemView *> ListsIn(QWidget &widget)
{
    // A list given directly is taken as it is. Otherwise all visible ones inside the widget count,
    // except headers, which are item views too.
    if (auto *list = qobject_cast<QAbstractItemView *>(&widget)) return {list};
    auto lists = widget.findChildren<QAbstractItemView *>();
    lists.removeIf(
        [&](const QAbstractItemView *list) { return !list->isVisibleTo(&widget) || list->inherits("QHeaderView"); });
    return lists;
}

struct Cell {
    QAbstractItemView *list;
    // Stays on its entry when rows are inserted or removed between the search and the click.
    QPersistentModelIndex index;

    QPoint Middle() const
    {
        list->scrollTo(index);
        // Aims at the part that can be seen: of a cell from 300 to 699 in a viewport from 0 to
        // 499, 300 to 499 remain, and the click goes to 399.
        return (list->visualRect(index) & list->viewport()->rect()).center();
    }
};

// Looks for the row's text column by column from the left, also in the branches of a tree, then
// goes to the named column of that row. The text must match as a whole, but not in upper and lower
// case. Without a column name, the cell that holds the text is the result.
QModelIndex Find(const QAbstractItemModel &model, const QString &row, const QString &column)
{
    const int columns = model.inherits("QAbstractListModel") ? 1 : model.columnCount();
    QModelIndex found;
    for (int i = 0; i < columns && !found.isValid(); ++i)
        found = model.match(model.index(0, i), Qt::DisplayRole, row, 1, Qt::MatchFixedString | Qt::MatchRecursive)
                    .value(0);
    if (column.isEmpty()) return found;
    for (int i = 0; i < columns; ++i)
        if (model.headerData(i, Qt::Horizontal).toString() == column) return found.siblingAtColumn(i);
    return {};
}

std::optional<Cell> CellOf(QWidget &widget, const QString &row, const QString &column)
{
    BringUp(widget);
    // The first list that has both row and column wins.
    for (QAbstractItemView *list : ListsIn(widget))
        if (const QModelIndex index = Find(*list->model(), row, column); index.isValid()) return Cell{list, index};
    ADD_FAILURE() << "no such cell: " << row.toStdString() << " " << column.toStdString();
    return {};
}

} // namespace

void ClickAt(QWidget &widget, const QPoint &point, Qt::MouseButton button)
{
    const auto place = Reach(widget, point);
    if (!place) return;
    // Other buttons are the mouse's, even on a touch screen.
    if (touchTestScreen && button == Qt::LeftButton) touchTestScreen(*widget.window()->windowHandle(), *place, 1);
    else QTest::mouseClick(widget.window()->windowHandle(), button, {}, *place);
}

void DoubleClickAt(QWidget &widget, const QPoint &point)
{
    const auto place = Reach(widget, point);
    if (!place) return;
    if (touchTestScreen) touchTestScreen(*widget.window()->windowHandle(), *place, 2);
    else QTest::mouseDClick(widget.window()->windowHandle(), Qt::LeftButton, {}, *place);
}

void Click(QWidget &form, const QString &caption)
{
    // An open menu comes first, as it would catch the click anyway. If the entry isn't there, the
    // menu is closed and its entries are named in the failure, so that it doesn't disturb the next
    // click.
    if (auto *open = qobject_cast<QMenu *>(QApplication::activePopupWidget())) {
        if (const auto way = WayTo(*open, caption); !way.isEmpty()) return Follow(open, way);
        ADD_FAILURE() << "not in the menu: " << caption.toStdString() << " (" << CloseMenu().join(' ').toStdString()
                      << ")";
        return;
    }
    if (!form.window()->isVisible()) BringUp(form);
    if (QAbstractButton *button = FindButton(form, caption)) return ClickAt(*button, PlaceOn(*button));
    // Menu entries are tried after buttons, and tabs last. A caption that occurs twice goes to the
    // earlier kind.
    if (!ClickEntry(form, caption) && !ClickTab(form, caption))
        ADD_FAILURE() << "nothing to click on: " << caption.toStdString();
}

void DoubleClick(QWidget &form, const QString &button)
{
    QAbstractButton *found = FindButton(form, button);
    ASSERT_TRUE(found) << "no such button: " << button.toStdString();
    // Worked out once for both taps: the second lands on the same spot, whatever the first has
    // changed there.
    const auto place = Reach(*found, PlaceOn(*found));
    if (!place) return;
    QWindow &window = *found->window()->windowHandle();
    for (int tap = 0; touchTestScreen && tap < 2; ++tap) touchTestScreen(window, *place, 1);
    if (!touchTestScreen) QTest::mouseDClick(&window, Qt::LeftButton, {}, *place);
}

void ClickCell(QWidget &list, const QString &row, const QString &column, Qt::MouseButton button)
{
    if (const auto cell = CellOf(list, row, column)) ClickAt(*cell->list->viewport(), cell->Middle(), button);
}

void DoubleClickCell(QWidget &list, const QString &row, const QString &column)
{
    if (const auto cell = CellOf(list, row, column)) DoubleClickAt(*cell->list->viewport(), cell->Middle());
}

void TypeInCell(QWidget &list, const QString &row, const QString &column, const QString &text)
{
    const auto cell = CellOf(list, row, column);
    if (!cell) return;
    ClickAt(*cell->list->viewport(), cell->Middle());
    // Asked for after the click, which may be what opens the field.
    QWidget *field = cell->list->indexWidget(cell->index);
    ASSERT_TRUE(field) << "nothing can be typed in " << row.toStdString() << " " << column.toStdString();
    if (auto *choice = qobject_cast<QComboBox *>(field)) {
        // The click above must have opened the drop-down list. The entry is then chosen in it and
        // accepted with Return.
        ASSERT_TRUE(QTest::qWaitFor([=] { return choice->view()->isVisible(); }));
        ASSERT_GE(choice->findText(text), 0) << text.toStdString() << " isn't offered in " << column.toStdString();
        choice->view()->setCurrentIndex(choice->model()->index(choice->findText(text), 0));
        return QTest::keyClick(choice->view(), Qt::Key_Return);
    }
    TypeInto(*field, text);
    // Return finishes the entry; without it the text would stay in the open field.
    QTest::keyClick(field, Qt::Key_Return);
}

void RightClick(QWidget &widget)
{
    BringUp(widget);
    const auto lists = ListsIn(widget);
    if (lists.isEmpty()) return ClickAt(widget, widget.rect().center(), Qt::RightButton);
    // Takes the current row of the first list, so a test selects a row before it asks for the
    // menu. With no current row the click goes to the middle of the list.
    const Cell chosen{lists.front(), lists.front()->currentIndex()};
    QWidget &rows = *chosen.list->viewport();
    ClickAt(rows, chosen.index.isValid() ? chosen.Middle() : rows.rect().center(), Qt::RightButton);
}

void ClickInMenu(QWidget &widget, const QString &entry)
{
    RightClick(widget);
    ASSERT_TRUE(QApplication::activePopupWidget()) << "no menu came for " << entry.toStdString();
    // The menu is open now, so Click searches it and not the widget.
    Click(widget, entry);
}

QStringList CloseMenu()
{
    QStringList captions;
    QWidget *open = QApplication::activePopupWidget();
    if (!open) return captions;
    // The captions are read before the menu closes. Separators and disabled entries are left out,
    // and a submenu appears by its own caption alone.
    for (const QAction *entry : open->actions())
        if (!entry->isSeparator() && entry->isEnabled()) captions << Plain(entry->text());
    open->close();
    return captions;
}
