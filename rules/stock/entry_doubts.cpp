/*
 * Collects what looks like a slip in a stock entry and puts it into one question for the user. The
 * constructor asks for either the last prices or the earlier returns, depending on the type;
 * Question then compares the lines with whichever was asked for. The entry is kept by reference
 * and must outlive this object.
 */
#include "rules/stock/entry_doubts.h"

#include "core/clock.h"
#include "core/quantities.h"
#include "rules/stock/document_queries.h"

#include <map>

namespace {

const Rate oddRatio = Rate::Whole(5); // a price for a box where one for a bottle belongs, or the reverse
constexpr int mostNamed = 5;

bool IsFarFrom(Money price, Money usual)
{
    // With a usual price of 10, prices from 50 up and from 2 down are far. A price of zero isn't,
    // so free goods raise no question.
    return price > Money{} && (price >= usual.Times(oddRatio) || price.Times(oddRatio) <= usual);
}

// The price becomes what the goods have cost.
bool SetsCost(StockDocumentType::Code type)
{
    using enum StockDocumentType::Code;
    return type == Purchase || type == Surplus || type == TransferOut;
}

QString Marked(const QString &name) { return "[" + name + "]"; }

} // namespace

EntryDoubts::EntryDoubts(Sql &sql, const StockEntry &entry) : entry_(entry)
{
    if (SetsCost(entry.type)) {
        QStringList goods;
        for (const DocumentLine &line : entry.lines) goods << line.goods.code;
        // Takes the newest priced line of each goods item. Goods without one give no row, and
        // their price is then not questioned.
        lastPrices_ = sql.QueryLater("select goods, djmx_dj from unnest($1::citext[]) goods cross join lateral "
                                     "(select djmx_dj from s_djmx where djmx_spbh = goods and djmx_lx in (0, 1) "
                                     "and djmx_dj > 0 order by id desc limit 1) latest",
                                     goods);
    } else if (entry.source != 0) {
        goneBack_ = DocumentQueries::GoneBack(sql, entry.source);
    }
}

QString EntryDoubts::Question() const
{
    // Of seven doubts, five are named and a sixth line says that there are two more.
    QStringList doubts = OddLines() + ReturnedTwice();
    if (doubts.size() > mostNamed) {
        const auto more = doubts.size() - mostNamed;
        doubts = doubts.first(mostNamed) << QString("还有%1处类似的情况。").arg(more);
    }
    // Added after the cut, so a future date is shown however many doubts there are. ISO dates
    // compare correctly as text.
    if (entry_.date > Today().toString(Qt::ISODate)) doubts << "操作日期" + entry_.date + "还没有到。";
    return doubts.isEmpty() ? QString() : (doubts << "确定要保存吗？").join("<br>");
}

QStringList EntryDoubts::OddLines() const
{
    std::map<QString, Money, CodeOrder> lastPrices;
    if (lastPrices_)
        for (const Row &last : **lastPrices_) lastPrices[last.Text("goods")] = last.Amount("djmx_dj");
    QStringList odd;
    for (const DocumentLine &line : entry_.lines) {
        if (line.quantity == Quantity{}) odd << Marked(line.name) + "没有填写数量。";
        const auto last = lastPrices.find(line.goods.code);
        if (last != lastPrices.end() && IsFarFrom(line.price, last->second))
            odd << Marked(line.name) + "每" + line.unit + line.price.Text() + "元，上次进价" + last->second.Text() +
                       "元。";
    }
    return odd;
}

QStringList EntryDoubts::ReturnedTwice() const
{
    if (!goneBack_) return {};
    // Added up per goods first, since several lines may each fit and together be too much.
    Quantities returned;
    for (const DocumentLine &line : entry_.lines) returned[line.goods.code] += line.quantity;
    QStringList beyond;
    for (const Row &goods : **goneBack_) {
        const Quantity came = goods.Quantity("came"), back = goods.Quantity("back"), now = returned[goods.Text("bh")],
                       issued = goods.Quantity("issued");
        // Goods that this entry or the source document doesn't have are passed over. Say 10 came,
        // 3 went back and 4 are issued: returning 3 fits exactly. Returning 5 makes 12, but 8
        // without the issued ones, so the department must hand some back first. Returning 8 makes
        // 11 even without them and is more than came.
        if (now == Quantity{} || came == Quantity{} || back + now + issued <= came) continue;
        const QString unit = goods.Text("dw");
        if (back + now <= came) {
            beyond << Marked(goods.Text("mc")) + "入库后已直接领走" + issued.Shortest() + unit + "，请先做“领料退回”。";
            continue;
        }
        const QString before = back == Quantity{} ? QString() : "，已经退回" + back.Shortest() + unit;
        beyond << Marked(goods.Text("mc")) + "原单" + came.Shortest() + unit + before + "，这次退回" + now.Shortest() +
                      unit + "。";
    }
    return beyond;
}
