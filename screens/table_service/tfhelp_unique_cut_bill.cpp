/*
 * Shows the instructions for merging and splitting bills as a plain page of labels. Sections
 * supplies the headings with their lines, and the constructor turns them into widgets from top to
 * bottom, then adds the button that leads back.
 */
#include "screens/table_service/tfhelp_unique_cut_bill.h"

#include <QBoxLayout>
#include <QLabel>
#include <QPushButton>

namespace {

struct Section {
    QString heading;
    QStringList lines;
};

std::vector<Section> Sections()
{
    // Both kinds of merging end with the same step, so its sentence is kept once and used twice
    // below.
    const QString confirmMerging =
        "然后，松开鼠标左键。此时，软件会提示是否确定要进行合并操作，点击“确定”按钮后即可完成该操作。";
    return {
        {"窗口布局说明：",
         {"1.窗口左侧显示多组已经合并（团体开台）的餐台的账单。",
          "2.右侧窗口显示所有正在消费的未合并（非团体开台）的餐台账单。",
          "3.对账单的合并、拆分操作，在窗口中是通过用鼠标左键拖动指定的餐台到相应的位置来实现的。"}},
        {"拆分账单操作：",
         {"1.在左侧“已合并的餐台账单”区域，找到要进行拆分的账单分组上的目标账单。",
          "2.在目标账单上按下鼠标左键，并键拖动该账单到右侧的“未合并的餐台账单”区域。",
          "然后，松开鼠标左键。此时，软件会提示是否确定要进行拆分操作，点击“确定”按钮后即可完成该操作。"}},
        {"合并账单操作：",
         {"1.在右侧的“未合并的餐台账单”区域，找到要进行合并的目标账单。", "2.拖放的时候分两种情况",
          "A.若要将目标账单与已经合并过的账单组进行组合，则：",
          "在目标账单上按下鼠标左键，并键拖动该账单到左侧“已合并的餐台账单”区域中要合并到一起的账单分组上。",
          confirmMerging, "B.若要将目标账单与其它单个未合并的账单进行组合，则：",
          "在目标账单上按下鼠标左键，并键拖动该账单到右侧“未合并的餐台账单”区域中的要进行组合的另一个未合并的餐台账单上。",
          confirmMerging}},
    };
}

} // namespace

TFhelp_unique_cut_bill::TFhelp_unique_cut_bill() : TFbaseform("合并及拆分账单功能的使用说明")
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(4);
    for (const Section &section : Sections()) {
        auto *heading = new QLabel(section.heading);
        heading->setProperty("role", "header");
        page->addWidget(heading);
        for (const QString &line : section.lines) {
            auto *label = new QLabel(line);
            // Long lines wrap instead of widening the window, which makes the height of the page
            // depend on its width.
            label->setWordWrap(true);
            page->addWidget(label);
        }
        page->addSpacing(10);
    }
    auto *buttons = new QHBoxLayout;
    buttons->addStretch();
    // As the default button it also answers to Enter.
    AddCancelButton(buttons, "返回(Esc)")->setDefault(true);
    page->addLayout(buttons);
    // The height is worked out for this very width, so changing one 860 means changing the other.
    resize(860, heightForWidth(860));
}
