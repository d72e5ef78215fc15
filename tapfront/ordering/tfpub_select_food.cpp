/*
 * Lets the user tick several lines of the order and returns their positions together with one
 * setting for all of them. Each static function makes its own control for the setting, runs the
 * same form with it and reads both after the form was accepted; a cancelled form gives an empty
 * result. The control becomes a child of the form when it is laid out, so it must be read before
 * the form goes out of scope.
 */
#include "tapfront/ordering/tfpub_select_food.h"

#include "screens/ordering/order_line_row.h"
#include "ui/forms/boxes.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/shown_text.h"
#include "ui/lists/grid.h"
#include "ui/touch/grid_pager.h"
#include "ui/touch/tab_row.h"

#include <QBoxLayout>
#include <QTableView>

namespace tapfront {

std::optional<StateChange> TFpub_select_food::AskForState(const std::vector<OrderLine> &offered, int current)
{
    auto *states = new TabRow("cxComboBox1", 80);
    QStringList names;
    // AskForState casts the number of the chosen tab back to ServingState, so these must stand in
    // the order of the enum's values, beginning with 0. The fourth tab has number 3, and that must
    // be the value of Urgent.
    for (const ServingState state :
         {ServingState::Held, ServingState::Started, ServingState::AtOnce, ServingState::Urgent})
        names << ServingStateName(state);
    states->SetTabs(names);
    states->Choose(0);
    states->onTapped = [states](int tab) { states->Choose(tab); };
    states->setFixedWidth(340);
    auto *setting = new QWidget;
    auto *row = new QHBoxLayout(setting);
    row->setContentsMargins(0, 0, 0, 0);
    row->addWidget(new QLabel("设置已选项目的状态为："));
    row->addWidget(states);

    TFpub_select_food form("更改项目状态", offered, current, setting, "请先选择要更改状态的菜品项目！");
    if (form.exec() != Accepted) return {};
    // Built while the form still lives: its list holds the ticks, and the tab row is destroyed
    // with it.
    return StateChange{form.Ticked(), ServingState(states->Chosen())};
}

std::optional<Hurry> TFpub_select_food::AskForHurry(const std::vector<OrderLine> &offered, int current,
                                                    bool printsTicket)
{
    auto *prints = new TickEdit("打印已选项目的催单信息", printsTicket);
    TFpub_select_food form("项目催单", offered, current, prints, "请先选择要催单的菜品项目！");
    if (form.exec() != Accepted) return {};
    return Hurry{form.Ticked(), prints->Value()};
}

TFpub_select_food::TFpub_select_food(const QString &title, const std::vector<OrderLine> &offered, int current,
                                     QWidget *setting, const QString &refusal)
    : TFbaseform(title)
{
    // Makes list_, which the lines below and the handlers of this form use. The current line is
    // then looked up by its position, passed as text.
    MakeList(offered);
    list_->GoTo(QString::number(current));
    auto *all = new QCheckBox("全选/全部取消已选择项目");
    connect(all, &QCheckBox::toggled, this, [this](bool ticked) { TickSaved(ticked); });
    list_->Pager()->Bar().addWidget(all);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    bar->addWidget(setting);
    bar->addStretch();
    AddMainButton(bar, "确定(F5)", [=, this] {
        // The form is accepted only with at least one tick, so callers never get an empty list of
        // lines. Otherwise it stays open with its ticks and setting unchanged.
        if (!Ticked().empty()) return accept();
        ShowMessageBox(refusal);
        list_->setFocus();
    });
    AddCancelButton(bar);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addWidget(new ShownText("本餐台已点菜品", "title"));
    page->addWidget(list_, 1);
    page->addLayout(bar);
    resize(880, 660);
}

void TFpub_select_food::MakeList(const std::vector<OrderLine> &offered)
{
    // The last argument names the value that identifies a row. It isn't a column, but Ticked()
    // reads it to tell the lines apart.
    list_ = new Grid({{"选择", "ticked", CheckBox{}},
                      {"状态", "cpztmc"},
                      {"菜品名称", "cpmc", PlainText{}, Footer::Count},
                      {"单位", "cpdw"},
                      {"单价", "cpdj", Amount{}},
                      {"数量", "cpsl", Amount{}},
                      {"总金额", "cpzje", Amount{}},
                      {"菜品小类", "cpxlmc"}},
                     "autoid");
    list_->LetTick();
    list_->SetEmptyText("没有可以选择的菜品。");
    Rows rows;
    for (const OrderLine &line : offered) rows.push_back(RowOf(line));
    list_->SetRows(std::move(rows));
    OfferMenu(list_->View(), [this](PopupMenu &menu) {
        menu.Add("全部选择", [this] { TickSaved(true); });
        menu.Add("全部取消选择", [this] { TickSaved(false); });
    });
}

// New lines are ticked one by one only.
void TFpub_select_food::TickSaved(bool ticked)
{
    // A line that isn't saved gets its own present tick back. With two saved lines and a new one
    // all ticked, taking away all ticks leaves the new one ticked.
    list_->SetTicks([=](const Row &line) { return line.Flag("is_saved") ? ticked : line.Flag("ticked"); });
}

std::vector<int> TFpub_select_food::Ticked() const
{
    // Positions and not pointers, because the form works on rows made from the offered lines.
    std::vector<int> lines;
    for (const Row &line : list_->Ticked()) lines.push_back(line.Int("autoid"));
    return lines;
}

} // namespace tapfront
