/*
 * Lists the kitchen requests with a tick box and a fee, narrows them by text and category, and
 * adds up the fees of ticked rows. Ticks made by the user go out through onToggled; the owner
 * takes one back with Untick().
 */
#include "screens/ordering/request_catalogue.h"

#include "core/made_row.h"
#include "core/pinyin.h"

namespace {

std::vector<Column> RequestColumns()
{
    return {{"选择", "ticked", CheckBox{}},
            {"编号", "zzyq_bh"},
            {"制作要求", "zzyq_mc"},
            {"加收费用", "zzyq_fyje", Amount{}}};
}

} // namespace

RequestCatalogue::RequestCatalogue(const Rows &requests) : Grid(RequestColumns(), "zzyq_bh")
{
    // A row without a request text can't be ticked, since the text is what onToggled and Untick()
    // identify it by.
    LetTick({
        .byRow = false,
        .may = [](const Row &request) { return !request.Trimmed("zzyq_mc").isEmpty(); },
        .changed = [this](const Row &request, bool ticked) { onToggled(request.Trimmed("zzyq_mc"), ticked); },
    });
    OnDoubleClick([this] { ToggleCurrent(); });
    setToolTip("双击进行选择！");
    SetEmptyText("没有符合条件的制作要求。请填写“其它要求”，或在“管理设置”里添加。");

    // A fee of zero is replaced by null before the rows are shown; other fees stay as they are.
    Rows rows;
    for (const Row &request : requests)
        rows.push_back(request.Amount("zzyq_fyje") == Money{} ? ChangedRow(request, {{"zzyq_fyje", std::nullopt}})
                                                              : request);
    SetRows(std::move(rows));
}

void RequestCatalogue::Filter(const QString &text, const QString &category)
{
    // Text and category must both match. An empty text is contained in any string and "-1" skips
    // the category test, so the two together show the whole list.
    SetFilter([=](const Row &row) {
        const QString request = row.Trimmed("zzyq_mc");
        const bool isFound = row.Text("zzyq_bh").contains(text, Qt::CaseInsensitive) ||
                             request.contains(text, Qt::CaseInsensitive) ||
                             MakeMnemonicCode(request).contains(text, Qt::CaseInsensitive);
        return isFound && (category == allCategories || category == row.Trimmed("zzyq_cpxlbh"));
    });
    ChooseWhole(text, {"zzyq_bh", "zzyq_mc"});
}

void RequestCatalogue::Untick(const QString &request)
{
    // Sets the ticks anew from the old ones, so rows with other texts keep theirs.
    SetTicks([&](const Row &row) { return row.Flag("ticked") && row.Trimmed("zzyq_mc") != request; });
}

Money RequestCatalogue::Fee() const
{
    Money fee;
    for (const Row &row : GetRows())
        if (row.Flag("ticked")) fee += row.Amount("zzyq_fyje");
    return fee;
}
