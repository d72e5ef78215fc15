/*
 * Presents a pending order to Qt views as a table that can't be edited. Columns() holds what a
 * column needs: its caption, a sample for its width, its alignment and the function that makes a
 * cell's text. ShowLines picks the lines that pass the filter and stores their places in the
 * order, and the other methods go from a row through those places to the line. It must therefore
 * run again whenever the order or the filter changes.
 */
#include "frontdesk/ordering/order_model.h"

#include "ui/theme/palette.h"

#include <QFont>

#include <algorithm>
#include <functional>

namespace {

struct LineColumn {
    QString caption, widest;
    std::function<QString(const OrderLine &line)> text;
    bool isNumber = false;
};

QString Yes(bool holds) { return holds ? "是" : ""; }

// What a waiter looks at stands at the left.
const std::vector<LineColumn> &Columns()
{
    // Built on the first call and then shared. The time column drops the first 11 characters of
    // kssj, so a text like "2024-05-01 18:30" leaves "18:30".
    static const std::vector<LineColumn> columns = {
        {"状态", "叫起", [](const OrderLine &line) { return ServingStateName(line.cpzt); }},
        {"催菜", "10", [](const OrderLine &line) { return line.cccs ? QString::number(line.cccs) : QString(); }, true},
        {"项目名称", "红烧狮子头（小份）", [](const OrderLine &line) { return line.cpmc; }},
        {"单位", "份", [](const OrderLine &line) { return line.cpdw; }},
        {"单价", "1000.00", [](const OrderLine &line) { return line.cpdj.Text(); }, true},
        {"数量", "-10.00", [](const OrderLine &line) { return line.cpsl.Text(); }, true},
        {"金额", "-1000.00", [](const OrderLine &line) { return line.cpzje.Text(); }, true},
        {"赠送", "", [](const OrderLine &line) { return Yes(line.IsGift()); }},
        {"点菜时间", "00:00", [](const OrderLine &line) { return line.kssj.mid(11); }},
        {"下单员工", "王小梅", [](const OrderLine &line) { return line.jdr; }},
        {"套餐", "", [](const OrderLine &line) { return Yes(line.sftc); }},
        {"称重", "", [](const OrderLine &line) { return Yes(line.sfxycz); }},
        {"项目小类", "特色热菜", [](const OrderLine &line) { return line.cpxlmc; }},
    };
    return columns;
}
// Places in Columns(), counted from 0. They must be changed along with it when a column is put in
// before them.
constexpr int state = 0, name = 2;

QColor ColourOf(ServingState state)
{
    switch (state) {
    case ServingState::Started: return Colour::TextYellow;
    case ServingState::AtOnce: return Colour::Alarm;
    case ServingState::Urgent: return Colour::TextMaroon;
    case ServingState::Missing: return Colour::Caption;
    case ServingState::Served: return Colour::TextGreen;
    case ServingState::Made:
    case ServingState::Returned: return Colour::Title;
    default: return Colour::Text;
    }
}

// Cells and headers both use this, so a caption stands on the same side as its values.
int Alignment(int column) { return int(Qt::AlignVCenter | (Columns()[size_t(column)].isNumber ? Qt::AlignRight : Qt::AlignLeft)); }

} // namespace

QString OrderModel::WidestText(int column) { return Columns()[size_t(column)].widest; }

int OrderModel::NameColumn() { return name; }

void OrderModel::ShowLines(const QString &filter)
{
    // The reset makes views drop their selection and current row. A caller who wants to keep a
    // line chosen notes its autoid first and finds its new row with RowOf.
    beginResetModel();
    shown_.clear();
    // If the second and fourth of four lines fit, shown_ is {1, 3} and row 1 is the fourth line.
    for (size_t place = 0; place < order_.lines.size(); ++place)
        if (filter.isEmpty() || order_.lines[place].IsFoundBy(filter)) shown_.push_back(place);
    endResetModel();
}

const OrderLine *OrderModel::Line(int row) const
{
    // The second bound covers lines that were removed since the last ShowLines. An invalid index
    // has row -1 and gives null as well.
    return row >= 0 && size_t(row) < shown_.size() && shown_[size_t(row)] < order_.lines.size() ? &order_.lines[shown_[size_t(row)]]
                                                                                                : nullptr;
}

int OrderModel::RowOf(int autoid) const
{
    // Places are not checked here, so call ShowLines first when lines have been removed.
    const auto found = std::find_if(shown_.begin(), shown_.end(), [&](size_t place) { return order_.lines[place].autoid == autoid; });
    return found == shown_.end() ? -1 : int(found - shown_.begin());
}

int OrderModel::columnCount(const QModelIndex &parent) const { return parent.isValid() ? 0 : int(Columns().size()); }

QVariant OrderModel::data(const QModelIndex &cell, int role) const
{
    const OrderLine *line = Line(cell.row());
    if (!line) return {};
    switch (role) {
    case Qt::DisplayRole: return Columns()[size_t(cell.column())].text(*line);
    case Qt::TextAlignmentRole: return Alignment(cell.column());
    case Qt::ForegroundRole:
        if (cell.column() == state) return ColourOf(line->cpzt);
        return line->IsSaved() ? Colour::Text : Colour::Alarm; // nobody has told the kitchen yet
    case Qt::FontRole:
        // The block below gives the font a scope of its own, as C++ doesn't let the jump to
        // default pass its initialisation.
        if (cell.column() != state) return {};
        {
            QFont bold;
            bold.setBold(true);
            return bold;
        }
    default: return {};
    }
}

QVariant OrderModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    // Numbers the shown rows from 1, whatever their places in the order.
    if (orientation == Qt::Vertical) return role == Qt::DisplayRole ? QVariant(section + 1) : QVariant();
    if (role == Qt::DisplayRole) return Columns()[size_t(section)].caption;
    return role == Qt::TextAlignmentRole ? QVariant(Alignment(section)) : QVariant();
}
