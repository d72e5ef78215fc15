/*
 * Holds what table maps share: the pressed state button and the area tab together decide which
 * tables are asked of map_. tiles_, grid_ and strip_ aren't filled here, so a derived class must
 * set them before tiles are painted or Current() is called. An index in the grid is an index in
 * tiles_, and the two must change together. While the strip is visible, it decides what is
 * current, not the grid.
 */
#include "screens/table_service/map_view.h"

#include "core/quantities.h"
#include "ui/forms/boxes.h"

#include <QBoxLayout>
#include <QButtonGroup>
#include <QPushButton>

namespace {

// word is null just for the button of all states, whose text the caller of ShowCounts supplies.
struct StateButton {
    const char *name;
    TableMap::StateFilter state;
    const char *word;
};
// A button's id is its place here.
constexpr StateButton stateButtons[] = {
    {"stat_all", TableMap::AllStates, nullptr},     {"stat_free", TableState::Free, "空闲"},
    {"stat_engross", TableState::Occupied, "占用"}, {"stat_book", TableState::Reserved, "预订"},
    {"stat_dirty", TableState::Dirty, "脏台"},      {"stat_stop", TableState::Disabled, "停用"},
};

// Tab 0 stands for all areas, so area 0 is on tab 1.
constexpr int firstAreaTab = 1;

} // namespace

MapView::MapView(TableMap &map, const Settings &printer) : map_(map), printer_(printer), states_(new QButtonGroup(this))
{
}

const TTableInfo &MapView::Current() const
{
    // Static because a reference to it is returned. A reference into tiles_ holds only until the
    // tiles change.
    static const TTableInfo none;
    if (strip_->isVisible()) return strip_->Chosen() ? *strip_->Chosen() : none;
    const int tile = grid_->Chosen();
    return tile >= 0 && tile < std::ssize(tiles_) ? tiles_[tile] : none;
}

void MapView::AddStateButtons(QBoxLayout &row, const std::function<QPushButton *()> &make)
{
    for (int id = 0; id < std::ssize(stateButtons); ++id) {
        QPushButton *button = make();
        button->setObjectName(stateButtons[id].name);
        button->setCheckable(true);
        button->setChecked(stateButtons[id].state == TableMap::AllStates);
        states_->addButton(button, id);
        row.addWidget(button);
    }
}

void MapView::ShowCounts(int tab, const QString &wordForAll, const QString &separator)
{
    for (int id = 0; id < std::ssize(stateButtons); ++id) {
        const StateButton &button = stateButtons[id];
        const QString word = button.state == TableMap::AllStates ? wordForAll : button.word;
        states_->button(id)->setText(word + separator + QString::number(map_.Count(button.state, AreaOf(tab))));
    }
}

QStringList MapView::AreaTabs() const
{
    QStringList tabs{"全部"};
    for (const TableMap::Area &area : map_.Areas()) tabs << area.name;
    return tabs;
}

QString MapView::AreaOf(int tab) const
{
    const int area = tab - firstAreaTab;
    // Tab 3 gives area 2. Tab 0 gives -1 and, like a tab past the end, the empty code.
    return area >= 0 && area < std::ssize(map_.Areas()) ? map_.Areas()[size_t(area)].code : QString();
}

std::vector<TTableInfo> MapView::TablesOfTab(int tab) const
{
    // The checked id is an index into stateButtons. AddStateButtons must have run before, since an
    // empty group answers -1.
    return map_.Tables(stateButtons[states_->checkedId()].state, AreaOf(tab));
}

std::optional<int> MapView::TabOf(const TTableInfo &table) const
{
    const auto area = std::ranges::find(map_.Areas(), table.area, &TableMap::Area::code);
    if (area == map_.Areas().end()) return {};
    return firstAreaTab + int(area - map_.Areas().begin());
}

std::optional<TTableInfo> MapView::LookUp(const QString &text) const
{
    const auto table = map_.Find(text);
    if (!table) ShowMessageBox("没有找到名称、简码或编号为[" + text + "]的餐台！");
    return table;
}

std::function<bool(const TTableInfo &)> MapView::MeantBy(const QString &text) const
{
    const auto table = map_.Find(text);
    // Find also goes by name and short code, so its table counts only if the typed text is its
    // code. Otherwise each tile whose code contains the text is meant. The returned function holds
    // copies and may outlive this call.
    const bool isCode = table && SameCode(table->code, text);
    return [=](const TTableInfo &tile) {
        return isCode ? tile.code == table->code : tile.code.contains(text, Qt::CaseInsensitive);
    };
}

void MapView::PaintTile(QPainter &painter, const QRect &place, int tile) const
{
    PaintTableTile(painter, place, tiles_[tile], MarkOf(tile), texts_);
}

TileMark MapView::MarkOf(int tile) const
{
    const int chosen = grid_->Chosen();
    if (tile == chosen) return TileMark::Chosen;
    return chosen >= 0 && tiles_[chosen].SameGroup(tiles_[tile]) ? TileMark::GroupMate : TileMark::Plain;
}

void MapView::ShowBillsOf(int tile)
{
    // The test for -1 comes first because it guards the indexing.
    const bool hasBills = tile >= 0 && tiles_[tile].shared && tiles_[tile].openBills > 0;
    if (hasBills) strip_->ShowBeside(grid_->PlaceOf(tile), map_.BillsOf(tiles_[tile]), texts_);
    else strip_->hide();
}
