/*
 * Joins two report screens as the tabs of one dialog, each queried as it is added.
 */
#include "screens/front/tfgoodssave.h"

#include "screens/front/belongings_page.h"
#include "screens/front/kept_goods_page.h"

#include <QBoxLayout>
#include <QTabWidget>

TFgoodssave::TFgoodssave(tdm &dm) : TFbaseform("寄存管理")
{
    auto *tabs = new QTabWidget;
    (new QVBoxLayout(this))->addWidget(tabs);
    const auto add = [&](ReportScreen *page) {
        resize(page->size());
        // As a plain widget the page sits inside its tab instead of being a window; its rejection
        // is passed on below, so that leaving it closes the whole dialog.
        page->setWindowFlags(Qt::Widget);
        tabs->addTab(page, page->windowTitle());
        connect(page, &QDialog::rejected, this, &QDialog::reject);
        page->Query();
        return page;
    };
    add(new BelongingsPage(dm))->Page().setFocus();
    add(new KeptGoodsPage(dm));
    setWindowFlag(Qt::WindowMaximizeButtonHint);
}
