/*
 * Spreads captions over a row of checkable buttons that are made once and reused for every page.
 * The page isn't stored: ShowPage works it out from inSight_, the width and the number of
 * captions, so SetTabs, Choose, TurnPage and a resize merely change one of these and have it
 * called. A tap goes to onTapped with the tab's index over all pages, and only Choose moves the
 * mark.
 */
#include "ui/touch/tab_row.h"

#include "ui/touch/touch_button.h"

#include <QHBoxLayout>

namespace {

constexpr int gap = 8, pageButtonWidth = 64, padding = 12, widestTab = 160;
constexpr qreal smallCaption = 10; // points

// In one line where that is possible, else in two small ones.
void ShowCaption(QPushButton &tab, QString caption, QFont font, int width)
{
    if (QFontMetrics(font).horizontalAdvance(caption) > width) {
        font.setPointSizeF(smallCaption);
        const QFontMetrics metrics(font);
        // The first line starts with half the characters, rounded up, and gives letters to the
        // second until it fits; only the second is elided.
        qsizetype first = (caption.size() + 1) / 2;
        while (first > 1 && metrics.horizontalAdvance(caption.left(first)) > width) --first;
        if (metrics.horizontalAdvance(caption) > width)
            caption = caption.left(first) + '\n' + metrics.elidedText(caption.mid(first), Qt::ElideRight, width);
    }
    tab.setFont(font);
    tab.setText(caption.replace('&', "&&"));
}

} // namespace

TabRow::TabRow(const QString &name, int tabWidth) : tabWidth_(tabWidth), row_(new QHBoxLayout(this))
{
    setObjectName(name);
    setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    row_->setContentsMargins(0, 0, 0, 0);
    row_->setSpacing(gap);
    row_->setSizeConstraint(QLayout::SetNoConstraint);
    row_->addStretch();
    row_->addWidget(left_ = PageButton(
                        qPrintable(name + "_left"), "上一组", [this] { TurnPage(-1); }, Arrow::Back));
    row_->addWidget(right_ = PageButton(
                        qPrintable(name + "_right"), "下一组", [this] { TurnPage(1); }, Arrow::On));
}

void TabRow::SetTabs(const QStringList &captions)
{
    captions_ = captions;
    inSight_ = 0;
    Choose(-1);
}

void TabRow::Choose(int tab)
{
    chosen_ = tab;
    if (tab >= 0) inSight_ = tab;
    ShowPage();
}

int TabRow::TabsOnPage() const
{
    // The last tab needs no gap behind it, hence width() + gap. With a width of 792 and a
    // tabWidth_ of 100, eight tabs fit; nine captions need both page buttons, which leaves 656 and
    // six tabs a page. At least 1 comes back, since ShowPage divides by it.
    const int all = (width() + gap) / tabWidth_;
    return std::max(1, all >= captions_.size() ? int(captions_.size())
                                               : (width() + gap - 2 * (pageButtonWidth + gap)) / tabWidth_);
}

void TabRow::TurnPage(int step)
{
    inSight_ = std::clamp<int>(inSight_ + step * TabsOnPage(), 0, captions_.size() - 1);
    ShowPage();
}

void TabRow::ShowPage()
{
    // Rounds down to the start of a page: with six a page, tab 8 gives 6.
    const int onPage = TabsOnPage(), first = inSight_ / onPage * onPage;
    const bool hasPages = onPage < captions_.size();
    const int room = width() + gap - (hasPages ? 2 * (pageButtonWidth + gap) : 0);
    const int tabWidth = std::clamp(room / onPage - gap, pageButtonWidth, widestTab);
    // Goes on past the page to hide buttons left from a time when more fitted.
    for (int index = 0; index < std::max(onPage, int(places_.size())); ++index) {
        QPushButton *place = Place(index);
        const int tab = first + index;
        place->setVisible(index < onPage && tab < captions_.size());
        ShowCaption(*place, captions_.value(tab), font(), tabWidth - padding);
        place->setFixedWidth(tabWidth);
        place->setChecked(tab == chosen_);
    }
    left_->setVisible(hasPages);
    right_->setVisible(hasPages);
    left_->setEnabled(first > 0);
    right_->setEnabled(first + onPage < captions_.size());
}

QPushButton *TabRow::Place(int index)
{
    if (index < int(places_.size())) return places_[index];
    auto *place = new QPushButton;
    place->setProperty("role", "tab");
    place->setCheckable(true);
    place->setAutoDefault(false);
    place->setFocusPolicy(Qt::NoFocus);
    connect(place, &QPushButton::clicked, this, [=, this] {
        // The click has already toggled the button; this puts the mark back on chosen_ before
        // onTapped decides.
        ShowPage();
        onTapped(inSight_ / TabsOnPage() * TabsOnPage() + index);
    });
    row_->insertWidget(index, place);
    return places_.emplace_back(place);
}

void TabRow::resizeEvent(QResizeEvent *) { ShowPage(); }
