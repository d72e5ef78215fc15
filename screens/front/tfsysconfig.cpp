/*
 * Runs the settings hub, where a column of buttons opens pages that are built on first use and
 * then kept in pages_. Control goes through ShowPageByTag: it checks the right, makes the page if
 * need be, lets ShowPage refresh and raise it, and records it in shownTag_. A page sends its
 * explanations to the help panel through NotifyConfigHub. Of keeps one hub per main window, so the
 * pages outlast each exec.
 */
#include "screens/front/tfsysconfig.h"

#include "rules/front_rights.h"
#include "screens/front/setup_help.h"
#include "screens/setup_page.h"
#include "screens/station/tfprint_setup.h"
#include "ui/forms/commands.h"
#include "ui/forms/shown_text.h"
#include "ui/forms/timgbtn.h"
#include "ui/theme/theme.h"

#include <QStackedWidget>
#include <QToolButton>

tfsysconfig::tfsysconfig(const std::vector<SetupPageEntry> &pages)
    : TFbaseform("管理设置"), entries_(pages), Panel2(new QStackedWidget), help_(new SetupHelp)
{
    setObjectName("fsysconfig");
    setWindowState(Qt::WindowMaximized);

    auto *top = new QHBoxLayout;
    top->addWidget(new ShownText("管理设置", "title"));
    top->addStretch();
    wizardButton_ = AddButton(top, "设置向导", [this] {
        showWizard_();
        ShowPageByTag(shownTag_); // its rows may be others now
    });
    wizardButton_->setIcon(ThemeIcon("wizard"));
    // Stays hidden until OfferWizard has stored showWizard_, since a press calls that function
    // without testing it.
    wizardButton_->hide();
    AddButton(top, "前台设置", [] {
        if (CheckRight(FrontRight::stationSetup)) ShowPrintSetup();
    });
    AddCancelButton(top, "关闭(Esc)");

    auto *middle = new QHBoxLayout;
    middle->setSpacing(14);
    middle->addWidget(MakePageButtons());
    middle->addWidget(Panel2, 1);
    middle->addWidget(MakeHelpPanel());

    auto *all = new QVBoxLayout(this);
    all->addLayout(top);
    all->addLayout(middle, 1);
}

tfsysconfig &tfsysconfig::Of(QWidget &mainWindow)
{
    // The object name set in the constructor is the key here, so the two must stay the same. A
    // second call with the same window returns the first hub.
    if (auto *kept = mainWindow.findChild<QDialog *>("fsysconfig", Qt::FindDirectChildrenOnly))
        return static_cast<tfsysconfig &>(*kept);
    auto *hub = new tfsysconfig;
    // The flags are passed along because setParent with a parent alone would clear them and embed
    // the hub in the main window.
    hub->setParent(&mainWindow, hub->windowFlags());
    hub->setWindowState(Qt::WindowMaximized);
    return *hub;
}

void tfsysconfig::OfferWizard(std::function<void()> show)
{
    showWizard_ = std::move(show);
    wizardButton_->show();
}

QWidget *tfsysconfig::MakePageButtons()
{
    auto *panel = new QWidget;
    panel->setFixedWidth(186);
    auto *column = new QVBoxLayout(panel);
    column->setContentsMargins(0, 0, 0, 0);
    for (const SetupPageEntry &page : entries_) {
        auto *button = new TImgBtn(page.caption);
        button->setIcon(ThemeIcon(page.icon));
        button->setFixedHeight(40);
        OnClick(button, [this, tag = page.tag] { ShowPageByTag(tag); });
        column->addWidget(button);
        buttons_[page.tag] = button;
    }
    column->addStretch();
    return panel;
}

QWidget *tfsysconfig::MakeHelpPanel()
{
    auto *panel = new QWidget;
    auto *row = new QHBoxLayout(panel);
    row->setContentsMargins(0, 0, 0, 0);
    auto *edge = new QToolButton;
    edge->setArrowType(Qt::RightArrow);
    edge->setProperty("role", "edge");
    edge->setToolTip("点击显示、隐藏功能设置说明信息！");
    edge->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Expanding);
    OnClick(edge, [this, edge] {
        help_->setVisible(help_->isHidden());
        edge->setArrowType(help_->isHidden() ? Qt::LeftArrow : Qt::RightArrow);
    });
    row->addWidget(edge);
    row->addWidget(help_);
    return panel;
}

int tfsysconfig::exec()
{
    // Held until exec returns, so it spans the whole stay in the hub and not just its opening.
    const RightInUse right(FrontRight::setupPages);
    ShowPageByTag(SetupTag::Basics);
    return TFbaseform::exec();
}

void tfsysconfig::ShowPageByTag(SetupTag tag)
{
    const auto buttons = qScopeGuard([this] { // also after a refusal the pressed one is that of the page shown
        for (const auto &[each, button] : buttons_) {
            if (each == shownTag_) button->StayDown();
            else button->backoldstate();
        }
    });
    const auto entry = std::ranges::find(entries_, tag, &SetupPageEntry::tag);
    if (entry == entries_.end() || !CheckRight(entry->right)) return;
    // A reference into the map: the first visit inserts a null slot and the new page is stored
    // through it, so later visits find it. A refused page has returned above and leaves no slot.
    SetupPage *&page = pages_[tag];
    if (!page) {
        page = entry->make();
        page->Need(entry->right);
        page->NotifyConfigHub = [this](const QStringList &lines) { help_->ShowLines(lines); };
        page->layout()->setContentsMargins(0, 0, 0, 0); // the hub has its own
        Panel2->addWidget(page);
    }
    ShowPage(*page);
    shownTag_ = tag;
}

void tfsysconfig::ShowPage(SetupPage &page)
{
    // Called on each visit, also for a page that was kept, and before the page becomes the current
    // one.
    page.FormShow();
    Panel2->setCurrentWidget(&page);
    page.setFocus();
}
