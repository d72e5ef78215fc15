/*
 * Turns a test's taps into clicks on the touch till and offers shortcuts through its usual steps.
 * Tables are found on the map's current page, dishes by the order of their codes. OpenAndOrder,
 * Order and Settle register the given work before the tap that opens its window, as the work runs
 * while that window is open.
 */
#include "tests/tapfront/touch_desk_test.h"

#include "tapfront/ordering/tfaddconsume.h"
#include "tapfront/settlement/tfsettlement.h"
#include "tapfront/shell/table_pages.h"
#include "tapfront/tables/tfopentable_one.h"
#include "tests/support/test_screen.h"
#include "ui/lists/card_grid.h"

#include <QAbstractButton>
#include <QAbstractItemView>

namespace {

// Only the assignment to testScreen matters; as an initialiser it runs before the tests.
[[maybe_unused]] const QSize smallestScreen = testScreen = {1024, 768};
constexpr int finger = 44;

} // namespace

tapfront::TFmain &TouchDeskTest::Main()
{
    if (!main_) {
        main_ = std::make_unique<tapfront::TFmain>(dm);
        main_->Open();
        EXPECT_TRUE(QTest::qWaitForWindowExposed(main_.get()));
    }
    return *main_;
}

void TouchDeskTest::Tap(QWidget &form, const QString &caption)
{
    ++taps;
    Click(form, caption);
}

void TouchDeskTest::TapKeys(QWidget &form, const QString &keys)
{
    for (const QChar key : keys) Tap(form, key);
}

// Hidden keyboards may exist in the window too, so only a visible one counts. Throws when none has
// come in time.
QWidget &TouchDeskTest::KeyboardFor(QWidget &field)
{
    ClickAt(field, field.rect().center());
    QWidget *shown = nullptr;
    const auto hasCome = [&] {
        for (QWidget *keys : field.window()->findChildren<QWidget *>("screenKeyboard"))
            if (keys->isVisible()) shown = keys;
        return shown != nullptr;
    };
    if (!QTest::qWaitFor(hasCome)) throw std::logic_error("no keyboard came");
    return *shown;
}

// name must be that of a CardGrid within form, as the cast isn't checked.
CardGrid &TouchDeskTest::Cards(QWidget &form, const char *name)
{
    return *static_cast<CardGrid *>(form.findChild<QWidget *>(name));
}

void TouchDeskTest::TapCard(QWidget &form, const char *cards, int card)
{
    ++taps;
    ClickAt(*Cards(form, cards).viewport(), Cards(form, cards).PlaceOf(card).center());
}

// Throws for a table on another page. If the page starts at card 40, its third tile is card 42.
QPoint TouchDeskTest::PlaceOfTable(const QString &name)
{
    const std::vector<TTableInfo> tiles = Main().Map().OnPage();
    const auto tile = std::ranges::find(tiles, name, &TTableInfo::name);
    if (tile == tiles.end()) throw std::logic_error("not on the page: " + name.toStdString());
    const CardGrid &map = Cards(Main(), "sb_Table");
    return map.PlaceOf(map.FirstOnPage() + int(tile - tiles.begin())).center();
}

void TouchDeskTest::TapTable(const QString &name)
{
    ++taps;
    ClickAt(*Cards(Main(), "sb_Table").viewport(), PlaceOfTable(name));
}

// Cards stand in order of code, so the number of smaller codes is the index: two codes below 0201
// make it card 2.
void TouchDeskTest::TapDish(QWidget &order, const QString &code)
{
    const int card = Value("select count(*) from c_cdmx where cdmx_cpbh < $1", code).toInt();
    Cards(order, "sb_food").Choose(card, true);
    TapCard(order, "sb_food", card);
}

void TouchDeskTest::OpenAndOrder(const QString &table, std::function<void(QWidget &)> work)
{
    TapTable(table);
    WhenShown<tapfront::tfopentable_one>([&](QWidget &form) {
        TapKeys(form, "2");
        WhenShown<tapfront::tfaddconsume>(work);
        Tap(form, "开台并点菜");
    });
    Tap(Main(), "开台");
}

// The table must be open already, else the button refuses.
void TouchDeskTest::Order(const QString &table, std::function<void(QWidget &)> work)
{
    TapTable(table);
    WhenShown<tapfront::tfaddconsume>(work);
    Tap(Main(), "点菜");
}

void TouchDeskTest::Settle(const QString &table, std::function<void(QWidget &)> work)
{
    TapTable(table);
    WhenShown<tapfront::tfsettlement>(work);
    Tap(Main(), "结账");
}

void TouchDeskTest::LookAt(QWidget &window, const QString &name)
{
    // Pending layouts come first, so that picture and sizes are up to date.
    QApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    SavePicture(window, "touch-" + name);
    // Equal only if neither side exceeds the screen: 1100x700 would be cut to 1024x700.
    EXPECT_EQ(window.size().boundedTo(testScreen), window.size()) << name.toStdString();
    for (const QAbstractButton *button : window.findChildren<QAbstractButton *>()) {
        const bool isOfAList = qobject_cast<QAbstractItemView *>(button->parentWidget());
        // Of the buttons not skipped here the shorter side counts, so 200x40 fails.
        if (!button->isVisible() || isOfAList || button->parentWidget()->inherits("QLineEdit")) continue;
        EXPECT_GE(std::min(button->width(), button->height()), finger)
            << name.toStdString() << " " << button->text().toStdString();
    }
}

// columns goes into the SQL as it stands and may hold expressions. concat_ws leaves out a null
// together with its bar.
QString TouchDeskTest::Lines(const QString &columns)
{
    return Value("select string_agg(concat_ws('|', " + columns + "), ' ' order by id) from c_bkkdmx");
}
