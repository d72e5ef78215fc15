/*
 * Holds forms as tabs behind one permanent page at index 0. Open finds a form by its object name
 * and makes it only when none matches. Closing goes through the form's own reject, and its
 * finished signal then removes the tab, so a form stays open by not finishing.
 */
#include "stockroom/dock_tabs.h"

#include "stockroom/common/unsaved_work.h"
#include "ui/forms/commands.h"
#include "ui/forms/hourglass.h"

#include <QTabBar>

namespace stockroom {

DockTabs::DockTabs(QWidget *permanent, const QString &caption)
{
    setTabsClosable(true);
    tabBar()->setProperty("role", "dock"); // its forms have tabs of their own
    addTab(permanent, caption);
    // Without the button a double click still reaches this tab, so AskToClose ignores index 0 too.
    tabBar()->setTabButton(0, QTabBar::RightSide, nullptr);
    connect(this, &QTabWidget::tabCloseRequested, this, [this](int tab) { AskToClose(tab); });
    connect(this, &QTabWidget::tabBarDoubleClicked, this, [this](int tab) { AskToClose(tab); });
}

void DockTabs::Open(const QString &name, const std::function<TFbaseform *()> &make)
{
    for (int tab = 1; tab < count(); ++tab)
        if (widget(tab)->objectName() == name) return setCurrentIndex(tab);

    const Hourglass busy;
    TFbaseform *form = make();
    form->setObjectName(name);
    form->setWindowFlags(Qt::Widget);
    connect(form, &QDialog::finished, this, [=, this] { CloseDockedForm(form); });
    setCurrentIndex(addTab(form, form->windowTitle()));
    if (form->focusProxy()) form->setFocus();
}

TFbaseform *DockTabs::Current() const
{
    return currentIndex() > 0 ? static_cast<TFbaseform *>(currentWidget()) : nullptr;
}

bool DockTabs::MayCloseAll()
{
    const int front = currentIndex();
    for (int tab = 1; tab < count(); ++tab) {
        const auto *form = dynamic_cast<UnsavedWork *>(widget(tab));
        if (!form) continue;
        setCurrentIndex(tab);
        // The first refusal ends the round with that form in front; without one the former tab
        // returns.
        if (!form->MayClose()) return false;
    }
    setCurrentIndex(front);
    return true;
}

// The form may have a question, so it comes to the front first.
void DockTabs::AskToClose(int tab)
{
    if (tab <= 0) return;
    RunCommand([=, this] {
        setCurrentIndex(tab);
        Current()->reject();
    });
}

void DockTabs::CloseDockedForm(TFbaseform *form)
{
    const int tab = indexOf(form);
    if (tab < 0) return;
    setCurrentIndex(tab - 1);
    removeTab(tab);
    // removeTab doesn't delete the page, and the form is still inside its finished signal, so it
    // may only be deleted later.
    form->deleteLater();
}

} // namespace stockroom
