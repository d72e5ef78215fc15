#include "screens/front/deposits/tfgoodssave.h"

#include "screens/front/deposits/belongings_page.h"
#include "screens/front/deposits/kept_goods_page.h"
#include "ui/forms/commands.h"

#include <QBoxLayout>
#include <QTabWidget>

TFgoodssave::TFgoodssave(tdm &dm) : TFbaseform("寄存管理")
{
    auto *tabs = new QTabWidget;
    (new QVBoxLayout(this))->addWidget(tabs);
    auto *belongings = new QWidget, *goods = new QWidget;
    tabs->addTab(belongings, "随身物品寄存");
    tabs->addTab(goods, "商品寄存");
    setWindowFlag(Qt::WindowMaximizeButtonHint);

    auto *first = new BelongingsPage(dm);
    resize(first->size());
    Fill(*belongings, first);
    connect(tabs, &QTabWidget::currentChanged, this,
            [=, this, &dm] { // its three lists take long to make: only when they are wanted
                if (!goods->layout()) ShowErrorsOf([&] { Fill(*goods, new KeptGoodsPage(dm)); });
            });
}

void TFgoodssave::Fill(QWidget &tab, ReportScreen *page)
{
    page->setParent(&tab, Qt::Widget);
    (new QVBoxLayout(&tab))->addWidget(page);
    tab.layout()->setContentsMargins(0, 0, 0, 0);
    connect(page, &QDialog::rejected, this, &QDialog::reject);
    page->show();
    page->Page().setFocus();
    page->Query();
}
