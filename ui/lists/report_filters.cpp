/*
 * Builds a report's filter bar from a description and turns what stands in its fields into one
 * Asked value. The button, the tick box, a choice in a list, a quick range or Enter runs the query
 * callback; the owner then calls Question() and, once it has the answers, HasAnswered(). From then
 * on the moments of that answer are compared with those in the pickers, and the answer is grey
 * while they differ. At most one of range_ and day_ is set, so code that reads the time has to
 * allow for either and for none.
 */
#include "ui/lists/report_filters.h"

#include "core/clock.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/flow_layout.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/plain_button.h"
#include "ui/theme/theme.h"

#include <QKeyEvent>

namespace {

constexpr int widthOfSearch = 150, widestList = 180;

// In a window that stays open over night "today" moves on, unless somebody chose other days.
void FollowToday(RangeEdit &range)
{
    constexpr char dayShownAsToday[] = "dayShownAsToday";
    const DateRange today = DateRange::Of(Period::Today);
    const QDate shown = range.property(dayShownAsToday).toDate();
    // Left open since Monday with Monday alone chosen, the range moves to Tuesday at the next
    // call. Sunday to Monday isn't the single remembered day, so it stays as chosen.
    if (shown.isValid() && shown != today.first && range.Days() == DateRange{shown, shown}) range.SetDays(today);
    range.setProperty(dayShownAsToday, range.Days() == today ? today.first : QDate());
}

} // namespace

ReportFilters::ReportFilters(const Description &description, std::function<void()> query)
    : query_(std::move(query)), search_(new TypedSearch(this, query_))
{
    new FlowLayout(this);
    if (!description.range.caption.isEmpty()) AddRange(description.range);
    for (const List &list : description.lists) AddList(list);
    if (!description.search.isEmpty()) {
        text_ = new SearchEdit;
        text_->setFixedWidth(widthOfSearch);
        text_->setToolTip(description.searchHint);
        searchCaption_ = Place(description.search, text_);
        search_->ReadsFrom(*text_);
    }
    if (!description.tick.isEmpty()) {
        tick_ = new TickEdit(description.tick, description.ticked);
        OnClick(tick_, query_);
        layout()->addWidget(tick_);
    }
    button_ = PlainButton(description.button, query_);
    button_->setProperty("role", "main");
    layout()->addWidget(button_);
    setFocusProxy(text_ ? static_cast<QWidget *>(text_) : button_);
}

QLabel *ReportFilters::Place(const QString &caption, QWidget *field)
{
    auto *pair = new QWidget;
    auto *line = new QHBoxLayout(pair);
    line->setContentsMargins(0, 0, 0, 0);
    line->setSpacing(2);
    auto *label = new QLabel(caption);
    label->setBuddy(field->focusProxy() ? field->focusProxy() : field);
    line->addWidget(label);
    line->addWidget(field);
    layout()->addWidget(pair);
    return label;
}

void ReportFilters::AddRange(const Range &range)
{
    if (range.quick.empty()) {
        day_ = new DateTimeEdit(Now(), range.precision);
        connect(day_, &QDateTimeEdit::dateTimeChanged, this, &ReportFilters::ShowAge);
        Place(range.caption, day_);
        return;
    }
    range_ = new RangeEdit(range.precision, range.quick);
    range_->quick->OnTimeChange = query_;
    FollowToday(*range_);
    for (DateTimeEdit *moment : {range_->from, range_->to})
        connect(moment, &QDateTimeEdit::dateTimeChanged, this, &ReportFilters::ShowAge);
    Place(range.caption, range_);
}

void ReportFilters::AddList(const List &list)
{
    auto *choice = new ChoiceEdit({});
    choice->setMaximumWidth(widestList);
    // Only the operator's own choice emits activated, so SetList() can move the entry without a
    // query. The search caption is made after the lists and is therefore looked up at the click.
    // searchCaptions needs a text for every entry: with one for all in front, captions[1] belongs
    // to the first option.
    connect(choice, &QComboBox::activated, this, [this, captions = list.searchCaptions](int entry) {
        if (!captions.isEmpty()) searchCaption_->setText(captions[entry]);
        ShowErrorsOf(query_);
    });
    choices_.push_back(choice);
    whenEmpty_ << list.whenEmpty;
    choiceCaptions_.push_back(Place(list.caption, choice));
    SetList(choices_.size() - 1, list);
}

void ReportFilters::SetList(size_t place, const List &list)
{
    choiceCaptions_[place]->setText(list.caption);
    choices_[place]->SetOptions(list.all.isEmpty() ? list.options : WithFirst({"", list.all}, list.options));
    choices_[place]->setCurrentIndex(0);
}

void ReportFilters::Add(const QString &caption, QWidget *field)
{
    // The button has to stay last, so it leaves the layout and comes back after the new field. The
    // tab order is mended likewise: what came before the button leads to the field, and that to
    // the button.
    QWidget *before = button_->previousInFocusChain();
    layout()->removeWidget(button_);
    Place(caption, field);
    if (auto *typed = qobject_cast<QLineEdit *>(field)) search_->ReadsFrom(*typed);
    layout()->addWidget(button_);
    setTabOrder(before, field);
    setTabOrder(field, button_);
}

Asked ReportFilters::Question() const
{
    Asked asked;
    if (range_) FollowToday(*range_);
    if (range_ || day_) {
        // With a single picker both ends refer to day_, and its first and last minute make the
        // span.
        const DateTimeEdit &from = range_ ? *range_->from : *day_, &to = range_ ? *range_->to : *day_;
        asked = {from.FirstMinute(), to.LastMinute(), {from.date(), to.date()}};
    }
    for (size_t list = 0; list < choices_.size(); ++list) {
        asked.chosen << choices_[list]->Value();
        // An index of -1 means no choice. Only lists with a whenEmpty text insist on one; the
        // first such list takes the focus and its text ends the question.
        if (choices_[list]->currentIndex() >= 0 || whenEmpty_[list].isEmpty()) continue;
        choices_[list]->setFocus();
        throw Error(whenEmpty_[list]);
    }
    asked.text = text_ ? text_->Value() : QString();
    asked.ticked = tick_ && tick_->Value();
    return asked;
}

void ReportFilters::GreyWhenOld(QWidget &answer) { answer_ = &answer; }

void ReportFilters::HasAnswered(const Asked &asked)
{
    answered_ = {asked.from, asked.to};
    search_->HasRun();
    ShowAge();
}

QStringList ReportFilters::Moments() const
{
    // Two empty texts match what Question() leaves in from and to without a picker, so such an
    // answer never turns grey.
    if (!range_ && !day_) return {{}, {}};
    return {(range_ ? range_->from : day_)->FirstMinute(), (range_ ? range_->to : day_)->LastMinute()};
}

void ReportFilters::ShowAge()
{
    // Turning the pickers back to the answered moments takes the grey away without a new query.
    if (answer_) ShowGrey(*answer_, !answered_.isEmpty() && answered_ != Moments());
}

void ReportFilters::SetDays(const DateRange &days)
{
    if (range_) range_->SetDays(days);
    if (day_) day_->setDate(days.first);
}

// Enter in any of the fields asks.
void ReportFilters::keyPressEvent(QKeyEvent *event)
{
    if (!IsEnter(event->key())) return QWidget::keyPressEvent(event);
    RunCommand(query_);
}
