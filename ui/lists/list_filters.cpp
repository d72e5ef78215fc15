/*
 * Builds the drop-down lists and the search box and turns what they hold into one filter for the
 * Grid. Load fills the lists and applies them; after that a new choice runs Apply, and the text
 * runs Search, which is Apply followed by ChooseWhole. With a button caption the text waits for
 * the button or for TypedSearch, without one it is searched at each change. Apply reads the fields
 * themselves, so no second copy of the choices has to be kept in step.
 */
#include "ui/lists/list_filters.h"

#include "core/quantities.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/shown_fields.h"

#include <QHBoxLayout>
#include <QKeyEvent>
#include <QSignalBlocker>

ListFilters::ListFilters(Grid &grid, std::vector<ListFilter> filters, std::optional<ListSearch> search)
    : grid_(grid), filters_(std::move(filters)), search_(std::move(search))
{
    LeaveOutOfLog(*this);
    auto *line = new QHBoxLayout(this);
    line->setContentsMargins(0, 0, 0, 0);
    line->setSpacing(8);
    const auto add = [&](const QString &caption, QWidget *field, int width) {
        field->setMinimumWidth(width);
        AddCaptioned(line, caption, field);
    };
    for (const ListFilter &filter : filters_) {
        choices_.push_back(new ChoiceEdit({}));
        add(filter.caption, choices_.back(), 130);
        connect(choices_.back(), &QComboBox::currentIndexChanged, this, [this] { Apply(); });
    }
    if (!search_) return;
    text_ = new SearchEdit;
    text_->setClearButtonEnabled(true);
    text_->installEventFilter(this);
    add(search_->caption, text_, 110); // on a small screen
    if (search_->button.isEmpty()) {
        connect(text_, &QLineEdit::textChanged, this, [this] { Search(); });
    } else {
        line->addWidget(PlainButton(search_->button, [this] { Search(); }));
        typed_ = new TypedSearch(this, [this] { Search(); });
        typed_->ReadsFrom(*text_);
        grid_.SearchedBy(*typed_);
    }
}

void ListFilters::Load()
{
    for (size_t i = 0; i < filters_.size(); ++i) {
        // Quiet, or each refilled box could filter while the next ones still have their old
        // options; Apply runs once at the end.
        const QSignalBlocker quiet(choices_[i]);
        const bool isFirst = choices_[i]->count() == 0;
        choices_[i]->SetOptions(WithFirst({"", filters_[i].all}, filters_[i].options()));
        if (isFirst) choices_[i]->setCurrentIndex(0);
    }
    Apply();
}

void ListFilters::Apply()
{
    std::vector<std::pair<QByteArray, QString>> chosen;
    // The first entry has an empty code and so adds no condition.
    for (size_t i = 0; i < filters_.size(); ++i)
        if (const QString code = choices_[i]->Value(); !code.isEmpty()) chosen.push_back({filters_[i].field, code});
    const QString text = text_ ? text_->Value() : QString();
    grid_.SetFilter([this, chosen, text](const Row &row) {
        const auto has = [&](const auto &one) { return SameCode(row.Text(one.first), one.second); };
        const auto names = [&](const QByteArray &field) { return row.Text(field).contains(text, Qt::CaseInsensitive); };
        // Without a search box the text is empty, so search_ isn't touched.
        return std::ranges::all_of(chosen, has) && (text.isEmpty() || std::ranges::any_of(search_->fields, names));
    });
    // Here and not in Search: a new choice, too, applies text that was typed but not yet searched
    // for.
    if (typed_) typed_->HasRun();
}

void ListFilters::Search()
{
    Apply();
    grid_.ChooseWhole(text_->Value(), search_->fields);
}

// From the search box, Enter and Down lead into the list.
bool ListFilters::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return QWidget::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    if (!IsEnter(key) && key != Qt::Key_Down) return false;
    // Down goes into the list without searching, even where Enter searches.
    if (search_->enterSearches && key != Qt::Key_Down) Search();
    grid_.setFocus();
    return true;
}
