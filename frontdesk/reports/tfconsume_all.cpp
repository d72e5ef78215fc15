/*
 * Shows the totals of a period as a board of cards and prints them. The figures table drives it
 * all: the constructor makes one label for each entry, QueryTotals fills the labels from a single
 * row of totals, and Print reads their texts back. So values_ and figures must keep the same order
 * and length. The range that was answered is kept in shown_, so that a printout names the period
 * of its figures and not one entered since.
 */
#include "frontdesk/reports/tfconsume_all.h"

#include "core/made_row.h"
#include "frontdesk/reports/describing.h"
#include "rules/reports/period_reports.h"
#include "ui/theme/theme.h"

#include <QFrame>
#include <QGridLayout>

namespace {

struct Figure {
    const char *caption, *field;
    const char *unit = nullptr; // of a count; without one it is money
    const char *role = "title";

    QString Text(const Row &totals) const
    {
        // The empty field marks a gap in the board, for which there is nothing to read from the
        // totals. Otherwise 12 with a unit gives 12笔, and without one the field is read as money
        // and ends in 元.
        if (!*field) return {};
        return unit ? QString::number(totals.Int(field)) + unit : totals.Amount(field).Text() + "元";
    }
};

constexpr size_t inRow = 4;
constexpr Figure nothing{"", ""}; // the next one begins a row
// Four entries make a row, and the gap is the eighth, so the cost of sales begins the third row.
// The number of entries must stay a multiple of inRow, because Print reads whole rows.
constexpr Figure figures[] = {
    {"消费总金额：", "xfzje", nullptr, "figure"},
    {"实收总金额：", "sszje", nullptr, "figure"},
    {"优惠总金额：", "yhzje", nullptr, "figure"},
    {"欠款总金额：", "qkzje", nullptr, "amount"},
    {"折扣优惠合计：", "zkyhhj"},
    {"免单合计：", "mdhj"},
    {"抹零合计：", "mlhj"},
    nothing,
    {"销售成本金额：", "xscb"},
    {"开发票金额：", "kfpje"},
    {"发放代金券金额：", "ffdjqje"},
    {"会员充值金额：", "hyczje"},
    {"账单数量：", "zdsl", "笔"},
    {"宾客人数：", "bkrs", "位"},
    {"开台总次数：", "ktzcs", "次"},
    {"新增会员数量：", "xzhysl", "条"},
};

// The layout makes the card the parent of value, so the label is deleted along with the card.
QWidget *CardOf(const Figure &figure, QLabel *value)
{
    auto *caption = new QLabel(figure.caption);
    caption->setProperty("role", "caption");
    value->setProperty("role", figure.role);
    value->setObjectName(figure.field);
    auto *card = new QFrame;
    card->setProperty("role", "card");
    auto *lines = new QVBoxLayout(card);
    lines->setContentsMargins(14, 12, 14, 12);
    lines->addWidget(caption);
    lines->addWidget(value);
    return card;
}

} // namespace

tfconsume_all::tfconsume_all(Sql &sql)
    : TFbaseform("营业综合分析"), sql_(sql),
      filters_(new ReportFilters({.range = {"查询时间："}}, [this] { QueryTotals(); }))
{
    auto *bar = new QHBoxLayout;
    bar->addWidget(new ShownText(windowTitle(), "title"), 1);
    AddButton(bar, "打印", [this] { Print(); })->setIcon(ThemeIcon("print"));
    AddCancelButton(bar, "退出")->setIcon(ThemeIcon("leave"));

    auto *board = new QWidget;
    auto *cards = new QGridLayout(board);
    cards->setContentsMargins(0, 0, 0, 0);
    cards->setSpacing(8);
    for (const Figure &figure : figures) {
        // Taken before the new label is added, so the size is the index of this figure: with 4
        // labels present, the fifth goes to row 1, column 0.
        const int row = int(values_.size() / inRow), column = int(values_.size() % inRow);
        values_.push_back(new QLabel(*figure.field ? "—" : ""));
        QWidget *card = CardOf(figure, values_.back());
        cards->addWidget(card, row, column);
        // The hidden card still has its label in values_, which keeps the later indices in step
        // with figures.
        if (!*figure.field) card->hide();
        cards->setColumnStretch(column, 1);
    }

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(14, 10, 14, 14);
    layout->setSpacing(14);
    layout->addLayout(bar);
    layout->addWidget(filters_);
    layout->addWidget(board);
    layout->addStretch();
    filters_->GreyWhenOld(*board);
    setMinimumWidth(1000);
    filters_->setFocus();
}

void tfconsume_all::QueryTotals()
{
    const Asked asked = filters_->Question();
    const Row totals = BusinessTotals(sql_, SpanOf(asked));
    for (size_t i = 0; i < values_.size(); ++i) values_[i]->setText(figures[i].Text(totals));
    // Set only once the totals are in the labels; if the query throws, the old figures keep their
    // old range.
    shown_ = asked;
    filters_->HasAnswered(asked);
}

void tfconsume_all::Print() const
{
    std::vector<Column> columns;
    // The fields are just the column numbers as text, 0 to 3, which tie each cell made below to
    // its column.
    for (size_t column = 0; column < inRow; ++column) columns.push_back({"", QByteArray::number(column)});
    Rows rows;
    for (size_t first = 0; first < values_.size(); first += inRow) {
        std::vector<std::pair<QByteArray, SqlValue>> cells;
        // Caption and value share a cell, as in 账单数量：12笔. The texts come from the labels, so the
        // paper shows what the screen shows, and the gap gives an empty cell.
        for (size_t column = 0; column < inRow; ++column)
            cells.emplace_back(columns[column].field,
                               figures[first + column].caption + values_[first + column]->text());
        rows.push_back(MakeRow(cells));
    }
    Grid paper(columns, {});
    paper.SetRows(rows);
    // Before the first answer shown_ is empty, and the line with the period is left out.
    printgrid(paper, windowTitle(),
              shown_.from.isEmpty() ? QString() : "查询时间：" + shown_.from + " 至 " + shown_.to);
}
