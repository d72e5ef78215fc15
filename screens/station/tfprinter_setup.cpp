/*
 * Lists the stored printers in a dialog and passes changes on to the PrinterList it holds. Adding
 * and changing go through the edit dialog, removing through a confirmation.
 */
#include "screens/station/tfprinter_setup.h"

#include "screens/station/tfprinter_setup_edit.h"

#include <QVBoxLayout>

TFprinter_setup::TFprinter_setup(Database &db) : TFbaseform("打印机设置"), printers_(db)
{
    // The list calls these back long after the constructor has returned, so they use the member
    // printers_ and not the parameter db.
    auto *list = new ListPage({
        .what = "打印机",
        .key = "dyjxx_bh",
        .columns =
            {
                {"打印机名称", "dyjxx_mc"},
                {"IP地址/串号号", "address"},
                {"端口/波特率", "dyjxx_dk"},
                {"接口类型", "dyjxx_dyjlx", Choice{"网络接口", "串口(COM)"}},
                {"备注信息", "dyjxx_bz"},
            },
        .rows = [this] { return printers_.List(); },
        .edit = [this](const Row *row) { return TFprinter_setup_edit(printers_, row).Run(); },
        .mayRemove = {Confirmed("确定要删除该打印机设置信息吗？")},
        .remove = [this](const SeenRow &row) { printers_.Remove(row); },
    });
    auto *page = new QVBoxLayout(this);
    page->addWidget(list, 1);
    auto *bar = new QHBoxLayout;
    bar->addStretch();
    AddCancelButton(bar, "退出(Esc)");
    page->addLayout(bar);
    resize(760, 420);
    list->Load();
}
