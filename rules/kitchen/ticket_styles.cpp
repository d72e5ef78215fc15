/*
 * Carries ticket styles between c_xpys1 and TicketStyle, and lays out the columns of a dish.
 * Printing runs the query from All and lets Find pick the styles by name, while the editor uses
 * the methods that query the database themselves. A style is identified by its kind and name
 * together. The column table, TicketStyle::columns and the values given to Cells all follow the
 * order of the enum Column, so a new column has to be added at the same place in each.
 */
#include "rules/kitchen/ticket_styles.h"

#include "core/debug_log.h"
#include "core/gbk_text.h"
#include "core/quantities.h"
#include "rules/setup_row.h"

namespace {

// Each column of a ticket: whether it is shown, and its width.
constexpr std::array<std::pair<const char *, const char *>, TicketStyle::ColumnCount> cells = {{
    {"xpys1_xmmc", "xpys1_xmmckd"},
    {"xpys1_xmdj", "xpys1_xmdjkd"},
    {"xpys1_zhdj", "xpys1_zhdjkd"},
    {"xpys1_xmsl", "xpys1_xmslkd"},
    {"xpys1_xmje", "xpys1_xmjekd"},
    {"xpys1_yhhje", "xpys1_yhhjekd"},
    {"xpys1_xmdw", "xpys1_xmdwkd"},
}};

// Name and kind are left out: Save finds its row by them, and SaveAs adds them itself.
ColumnValues ValuesOf(const TicketStyle &style)
{
    ColumnValues values{
        {"xpys1_kd", style.width},          {"xpys1_djlx", style.showsKind},     {"xpys1_sxh", style.showsNumber},
        {"xpys1_czy", style.showsOperator}, {"xpys1_ctbh", style.showsTable},    {"xpys1_bkrs", style.showsGuests},
        {"xpys1_dysj", style.showsTime},    {"xpys1_zzyq", style.showsRequests}, {"xpys1_dymxbt", style.showsHeadings},
    };
    // Each column gives two values, its flag and its width. The index is a TicketStyle::Column, so
    // a table in another order would save the price's settings under another column.
    for (size_t i = 0; i < cells.size(); ++i) {
        values.push_back({cells[i].first, style.columns[i].shown});
        values.push_back({cells[i].second, style.columns[i].width});
    }
    return values;
}

} // namespace

TicketStyle TicketStyle::From(const Row &row)
{
    TicketStyle style{
        .name = row.Text("xpys1_mc"),
        .width = row.Int("xpys1_kd"),
        .showsKind = row.Flag("xpys1_djlx"),
        .showsNumber = row.Flag("xpys1_sxh"),
        .showsOperator = row.Flag("xpys1_czy"),
        .showsTable = row.Flag("xpys1_ctbh"),
        .showsGuests = row.Flag("xpys1_bkrs"),
        .showsTime = row.Flag("xpys1_dysj"),
        .showsRequests = row.Flag("xpys1_zzyq"),
        .showsHeadings = row.Flag("xpys1_dymxbt"),
    };
    for (size_t i = 0; i < cells.size(); ++i) style.columns[i] = {row.Flag(cells[i].first), row.Int(cells[i].second)};
    return style;
}

// Hidden columns are skipped and take no room, but `values` must still have an entry for each of
// them, since values and columns share the index.
QStringList TicketStyle::Cells(const std::array<QString, ColumnCount> &values, bool wide) const
{
    std::vector<TextCell> cells;
    int together = 0;
    for (size_t i = 0; i < values.size(); ++i) {
        if (!columns[i].shown) continue;
        cells.push_back({values[i], columns[i].width, i == Name});
        together += columns[i].width;
    }
    // In normal print the row gets at least the sum of its columns: a width of 32 with columns of
    // 20, 8 and 8 gives 36. Wide characters take double room, so there it is half the paper, 16,
    // whatever the columns add up to.
    return TextRow(cells, wide ? width / 2 : std::max(width, together));
}

Sql::Statement TicketStyles::All(TicketKind kind) { return {"select * from c_xpys1 where xpys1_lx = $1", {int(kind)}}; }

// The result has one style for each name at the same index, also when names repeat, so callers can
// match the two lists by position.
std::vector<TicketStyle> TicketStyles::Find(const Rows &all, const QStringList &names)
{
    const QString builtIn = TicketStyle::builtIn;
    std::map<QString, TicketStyle, CodeOrder> known;
    // emplace keeps the first row if a name comes twice.
    for (const Row &row : all) known.emplace(row.Text("xpys1_mc"), TicketStyle::From(row));

    std::vector<TicketStyle> styles;
    for (const QString &name : names) {
        if (!known.contains(name)) DebugLog("小票样式[" + name + "]不存在，按[" + builtIn + "]打印。");
        // The built-in style has to be among the rows, as the operator would otherwise add an
        // empty one under its name.
        styles.push_back(known[known.contains(name) ? name : builtIn]);
    }
    return styles;
}

QStringList TicketStyles::Names(TicketKind kind) const
{
    return TextsOf(db_.Query("select xpys1_mc from c_xpys1 where xpys1_lx = $1 order by id", int(kind)), "xpys1_mc");
}

TicketStyle TicketStyles::Load(TicketKind kind, const QString &name) const
{
    const auto row = db_.First("select * from c_xpys1 where xpys1_lx = $1 and xpys1_mc = $2", int(kind), name);
    return row ? TicketStyle::From(*row) : TicketStyle{.name = name};
}

bool TicketStyles::IsBuiltIn(TicketKind kind, const QString &name) const
{
    return db_.Value("select xpys1_xtnz from c_xpys1 where xpys1_lx = $1 and xpys1_mc = $2", int(kind), name) == "1";
}

// The style's name is the key to its row here, so this can't rename a style. `before` is the style
// as it was loaded: columns that are equal in both aren't written, which leaves alone what
// somebody else has changed there.
void TicketStyles::Save(TicketKind kind, const TicketStyle &style, const TicketStyle &before) const
{
    Transaction change(db_);
    const qint64 id = change
                          .Value("select id from c_xpys1 where xpys1_lx = $1 and xpys1_mc = $2", int(kind), style.name)
                          .toLongLong();
    // An id of 0 means that no row was found. Throwing here leaves the transaction without a
    // commit.
    if (id == 0) throw Error("小票样式[" + style.name + "]已被其他操作员删除，无法保存！");
    SaveSetupRow(change, "c_xpys1", {{}, id}, ValuesOf(style), ValuesOf(before));
    change.Commit();
}

void TicketStyles::SaveAs(TicketKind kind, const TicketStyle &style) const
{
    ColumnValues values = ValuesOf(style);
    values.push_back({"xpys1_lx", int(kind)});
    values.push_back({"xpys1_mc", style.name});
    Transaction change(db_);
    // The insert gives 0 when the name is taken; nothing is committed then.
    if (InsertUnlessTaken(change, "c_xpys1", values) == 0)
        throw Error("小票格式名称[" + style.name + "]已经存在，请使用其它名称！");
    change.Commit();
}

// Deletes whatever style has this name, built-in or not, so IsBuiltIn has to be asked before.
void TicketStyles::Remove(TicketKind kind, const QString &name) const
{
    db_.Change("delete from c_xpys1 where xpys1_lx = $1 and xpys1_mc = $2", int(kind), name);
}
