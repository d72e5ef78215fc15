/*
 * Collects the cooking requests for some dishes from two sides: ticks in the catalogue and texts
 * typed freely. Both end up in the list chosen_, which becomes the note, while the fee comes from
 * the catalogue's ticks alone. A tick adds to the list through Choose(), and removing from the
 * list unticks the catalogue through Remove(), so the two have to be changed together. Enter is
 * shared between the entry boxes and the dialog by the event filter.
 */
#include "screens/ordering/tfmakenote.h"

#include "core/gbk_text.h"
#include "core/tdm.h"
#include "rules/catalogue/cooking_requests.h"
#include "screens/ordering/dish_ticks.h"
#include "screens/ordering/request_catalogue.h"
#include "ui/forms/boxes.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/popup_menu.h"
#include "ui/touch/tap_guard.h"
#include "ui/touch/touch_screen.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QKeyEvent>
#include <QListWidget>

tfmakenote::tfmakenote(const CookingNoteTask &task) : ChoiceDialog("制作要求设置")
{
    auto *groups = new QHBoxLayout;
    groups->setSpacing(14);
    Page().addLayout(groups, 1);
    groups->addWidget(MakeCatalogue(), 5);
    // Must be built before anything can be ticked, since the catalogue's callback uses chosen_,
    // which is set here.
    groups->addWidget(MakeChosen(task.requests), 4);
    if (!task.dishes.empty()) {
        auto *box = new QGroupBox("菜品");
        (new QVBoxLayout(box))->addWidget(dishes_ = new DishTicks(task.dishes));
        groups->addWidget(box, IsTouchScreen() ? 3 : 4);
    }

    AddLastButtons([this] { Confirm(); });

    resize(dishes_ ? 1180 : 800, IsTouchScreen() ? 720 : 520);
    search_->setFocus();
}

QWidget *tfmakenote::MakeCatalogue()
{
    CookingRequests requests(DM().db);
    const std::vector<Option> categories = WithFirst({RequestCatalogue::allCategories, "所有分类"},
                                                     OptionsOf(requests.Categories(), "cpxl_bh", "cpxl_mc"));

    auto *box = new QGroupBox("待选做法");
    auto *parts = new QVBoxLayout(box);
    auto *top = new QGridLayout;
    QHBoxLayout *line = AddRow(top, "待选做法查找：", search_ = new SearchEdit);
    line->addWidget(category_ = new ChoiceEdit(categories, RequestCatalogue::allCategories));
    category_->setToolTip("按做法要求的适用范围进行过滤!");
    // Tab passes over the category; it takes the focus by a click only.
    category_->setFocusPolicy(Qt::ClickFocus);
    parts->addLayout(top);
    parts->addWidget(catalogue_ = new RequestCatalogue(requests.List()), 1);

    search_->installEventFilter(this);
    // Connected after the catalogue and the category exist, because Filter() reads both.
    connect(search_, &QLineEdit::textChanged, this, [this] { Filter(); });
    connect(category_, &QComboBox::activated, this, [this] { Filter(); });
    catalogue_->onToggled = [this](const QString &request, bool ticked) { Choose(request, ticked); };
    return box;
}

QWidget *tfmakenote::MakeChosen(const QStringList &requests)
{
    auto *box = new QGroupBox("已选做法");
    auto *parts = new QVBoxLayout(box);
    auto *top = new QGridLayout;
    QHBoxLayout *line = AddRow(top, "其它要求：", ownText_ = new TextEdit);
    // The button takes no focus, so after a click the cursor is still where the user was typing.
    AddButton(line, "添加(F2)", [this] { AddOwnText(); })->setFocusPolicy(Qt::NoFocus);
    parts->addLayout(top);
    parts->addWidget(chosen_ = new QListWidget, 1);
    chosen_->addItems(requests);
    if (!IsTouchScreen()) chosen_->setToolTip("双击删除已选择的做法要求信息");
    OfferMenu(*chosen_, [this](PopupMenu &menu) {
        // Goes through Remove() and not clear(), so that the catalogue loses its ticks and their
        // fees as well.
        menu.Add("全部清除", [this] {
            while (chosen_->count() > 0) Remove(chosen_->item(0));
        });
    });

    ownText_->installEventFilter(this);
    // A single tap removes on a touch screen, elsewhere it takes a double click.
    const auto removes = IsTouchScreen() ? &QListWidget::itemClicked : &QListWidget::itemDoubleClicked;
    connect(chosen_, removes, this, [this](QListWidgetItem *request) { Remove(request); });
    TakeDoubleTapAsOne(*chosen_); // the next one moves up to the finger
    return box;
}

std::optional<CookingNote> tfmakenote::Run()
{
    if (exec() != Accepted) return {};
    // Free texts add nothing to the fee. Without a list of dishes the note carries an empty one.
    return CookingNote{Chosen(), catalogue_->Fee(), dishes_ ? dishes_->Value() : std::vector<int>()};
}

QStringList tfmakenote::Chosen() const
{
    QStringList requests;
    for (int row = 0; row < chosen_->count(); ++row) requests << chosen_->item(row)->text();
    return requests;
}

void tfmakenote::Filter() { catalogue_->Filter(search_->text().trimmed(), category_->Value()); }

void tfmakenote::TakeFound()
{
    // Nothing found: the text is selected, so the next key replaces it.
    if (!catalogue_->Current()) return search_->selectAll();
    // This toggles, so finding a request that is already ticked takes it back. Clearing the box
    // then runs Filter() again and brings back the rows of the category.
    catalogue_->ToggleCurrent();
    search_->clear();
}

void tfmakenote::Choose(const QString &request, bool ticked)
{
    const QList<QListWidgetItem *> same = chosen_->findItems(request, Qt::MatchFixedString);
    // Deleting an item also takes it out of the list, and value(0) is null when there is no match,
    // which delete allows. A request that is in the list already is selected, not added twice.
    if (!ticked) delete same.value(0);
    else if (!same.isEmpty()) chosen_->setCurrentItem(same.front());
    else chosen_->setCurrentItem(new QListWidgetItem(request, chosen_));
}

// Nobody pays for a request that was taken back.
void tfmakenote::Remove(QListWidgetItem *request)
{
    // Copied first, because the item is gone when the catalogue needs the text.
    const QString text = request->text();
    delete request;
    catalogue_->Untick(text);
}

void tfmakenote::AddOwnText()
{
    const QString text = ownText_->text().trimmed();
    if (text.isEmpty()) return;
    // A refused text stays in the box, which is how Confirm() knows that it wasn't taken.
    if (!IsGbk(text)) return ShowMessageBox("其中有小票打印机打不出的字，请换一种写法！");
    // The brackets set free texts apart from catalogue requests: "少盐" becomes "[少盐]" at the top of
    // the list.
    chosen_->insertItem(0, "[" + text + "]");
    chosen_->setCurrentRow(0);
    ownText_->clear();
}

void tfmakenote::Confirm()
{
    AddOwnText(); // it was typed and counts, even without "添加"
    // Text left over here was refused, so the dialog stays open for the user to change it.
    if (!ownText_->text().trimmed().isEmpty()) return;
    // At least one request is needed; an empty list can't be confirmed.
    if (chosen_->count() > 0) return accept();
    ShowMessageBox("请设置菜品的做法要求信息！");
    catalogue_->setFocus();
}

// Enter in a box takes what was typed there; in an empty one it confirms the dialog.
bool tfmakenote::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return ChoiceDialog::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    const bool enter = IsEnter(key);
    // Down leads from the search box into the list of requests.
    if (watched == search_ && key == Qt::Key_Down) catalogue_->setFocus();
    else if (watched == search_ && enter && !search_->text().trimmed().isEmpty()) TakeFound();
    else if (watched == ownText_ && enter && !ownText_->text().trimmed().isEmpty()) AddOwnText();
    else return ChoiceDialog::eventFilter(watched, event);
    // True stops the key here, otherwise Enter would go on and could confirm the dialog too.
    return true;
}
