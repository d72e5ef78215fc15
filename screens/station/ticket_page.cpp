/*
 * Sets up how one kind of ticket is printed: not at all, on one route, or split by dish category.
 * The fields for mode and print type decide which panel the stack shows. Driver and network
 * printing have their own panels and their own settings as read, and Current() picks those of the
 * chosen type. Load() fills both, while Setup(), Before() and WhyNot() speak of the chosen type
 * alone.
 */
#include "screens/station/ticket_page.h"

#include "screens/station/category_routes.h"
#include "screens/station/settings_fields.h"
#include "screens/station/tfhelp_print_type.h"
#include "ui/forms/commands.h"
#include "ui/forms/option_lists.h"
#include "ui/theme/theme.h"

#include <QFormLayout>
#include <QStackedWidget>
#include <QToolButton>

namespace {

// The order counts, since Mode() turns the number of the chosen option into a TicketMode.
std::vector<Option> Modes(TicketKind kind)
{
    if (kind == TicketKind::Kitchen)
        return NumberedOptions({"不使用后厨账单打印功能", "使用小票打印机打印后厨单(所有消费菜品打印到同一张后厨单上)",
                                "使用小票打印机打印后厨单(按消费菜品类别打印到不同的后厨单上)"});
    return NumberedOptions({"不使用出品划菜单打印功能", "使用小票打印机打印划菜单(所有消费菜品打印到同一张划菜单上)",
                            "使用小票打印机打印划菜单(按消费菜品类别打印到不同的划菜单上)"});
}

} // namespace

TicketPage::TicketPage(tdm &dm, TicketKind kind, const PrinterSource &stationPrinters)
    : settings_(dm), kind_(kind), mode_(new ChoiceEdit(Modes(kind))),
      type_(new ChoiceEdit({{"0", "普通驱动打印"}, {"1", "网络集中打印"}}, QString::number(int(settings_.Type())))),
      panel_(new QStackedWidget), none_(new QWidget)
{
    auto *help = new QToolButton;
    help->setIcon(ThemeIcon("help"));
    help->setToolTip("查看“打印类型”的解释说明");
    OnClick(help, [] { TFhelp_print_type().exec(); });
    auto *typeLine = new QHBoxLayout;
    typeLine->addWidget(type_, 1);
    typeLine->addWidget(help);
    auto *rows = new QFormLayout;
    rows->setHorizontalSpacing(14);
    rows->setVerticalSpacing(10);
    rows->addRow(CaptionAbovePanel("打印方式设置：", mode_), mode_);
    rows->addRow("打印类型：", typeLine);
    // addRow() makes a field the buddy of its label only if it is a widget, and this one is a
    // layout.
    static_cast<QLabel *>(rows->labelForField(typeLine))->setBuddy(type_);

    panel_->addWidget(none_);
    for (const PrintType type : {PrintType::Driver, PrintType::Network}) {
        const PrinterSource printers = type == PrintType::Driver ? stationPrinters : PrinterSource::OfNetwork(dm.db);
        Panels &panels = panels_[size_t(type)];
        panels = {new RoutePanel(dm.db, kind, type, printers), new CategoryRoutes(dm, kind, type, printers), {}};
        // Wrapped in a lambda, so that the page's own onListPrinters is looked up at the call and
        // can be set after construction.
        panels.route->onListPrinters = panels.categories->onListPrinters = [this] { onListPrinters(); };
        panel_->addWidget(panels.route);
        panel_->addWidget(panels.categories);
    }
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 0);
    page->setSpacing(14);
    page->addLayout(rows);
    page->addWidget(panel_, 1);

    // An exception mustn't leave a Qt slot, so errors while the panel changes are dealt with here.
    const auto showPanel = [this] { ShowErrorsOf([this] { ShowPanel(); }); };
    connect(mode_, &QComboBox::currentIndexChanged, this, showPanel);
    // The panel is changed before onTypeChanged is called. That function must be set before the
    // type changes, since calling an empty std::function throws.
    connect(type_, &QComboBox::currentIndexChanged, this, [this, showPanel] {
        showPanel();
        onTypeChanged();
    });
    ShowPanel();
}

// The position in type_ serves as the PrintType and, through Current(), as the index into panels_,
// so the options must keep the order of the enum.
PrintType TicketPage::Type() const { return PrintType(type_->currentIndex()); }

TicketMode TicketPage::Mode() const { return TicketMode(mode_->Value().toInt()); }

// Works like a choice by hand, onTypeChanged included. Setting the type that is already chosen
// does nothing, as Qt sends no signal then.
void TicketPage::SetType(PrintType type) { type_->setCurrentIndex(int(type)); }

void TicketPage::Load()
{
    for (const PrintType type : {PrintType::Driver, PrintType::Network}) {
        const TicketSetup setup = settings_.Load(type, kind_);
        Panels &panels = panels_[size_t(type)];
        panels.route->SetRoute(setup.route);
        // The route is read back from the panel, so that Before() and Setup() come from the same
        // fields.
        panels.before = {setup.mode, panels.route->Route()};
        if (type == Type()) mode_->SetValue(QString::number(int(setup.mode))); // and shows its panel
    }
}

void TicketPage::ShowPanel()
{
    QWidget *shown = none_;
    if (Mode() == TicketMode::OneRoute) shown = Current().route;
    if (Mode() == TicketMode::ByCategory) {
        Current().categories->Load(); // the list for the other print type changes the same categories
        shown = Current().categories;
    }
    for (int panel = 0; panel < panel_->count(); ++panel) { // else a touch screen scrolls over the room of the others
        // A stack asks for the height of its highest page, but counts a page whose policy is
        // Ignored as having none.
        const auto height = panel_->widget(panel) == shown ? QSizePolicy::Preferred : QSizePolicy::Ignored;
        panel_->widget(panel)->setSizePolicy(QSizePolicy::Preferred, height);
    }
    panel_->setCurrentWidget(shown);
}

TicketSetup TicketPage::Setup() const { return {Mode(), Current().route->Route()}; }

// Gives the first reason found. A style and a printer are demanded only when one route prints
// everything, but the number is checked in every mode, since Setup() hands over the route in every
// mode.
std::optional<Refusal> TicketPage::WhyNot() const
{
    const RoutePanel &route = *Current().route;
    if (Mode() == TicketMode::OneRoute) {
        const QString ticket = kind_ == TicketKind::Kitchen ? "后厨小票" : "划菜小票";
        const QString printer = Type() == PrintType::Network ? "网络打印机" : "打印机";
        if (auto refusal = route.MissingStyle("请选择" + ticket + "打印时要用的格式！")) return refusal;
        if (auto refusal = route.MissingPrinter("请选择" + ticket + "打印时要用的" + printer + "！", mode_))
            return refusal;
    }
    if (auto refusal = route.BadNumber()) return refusal;
    if (Mode() != TicketMode::OneRoute) return {};
    // The text quotes the first option of mode_, the one that turns printing off, so it keeps
    // matching the list.
    return route.PrintsNothing("不需要出单时，请在“打印方式设置”中选择“" + mode_->itemText(0) + "”。");
}
