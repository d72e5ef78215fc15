/*
 * Builds a help text from HTML fragments and shows it in a single label above a button that closes
 * the dialog. Page() supplies the lines, with headings and hints coloured from the palette, and
 * the constructor joins them.
 */
#include "screens/station/tfhelp_print_type.h"

#include "ui/theme/palette.h"

#include <QLabel>
#include <QVBoxLayout>

namespace {

// The text goes in unescaped, so a break tag inside a hint works, while a literal angle bracket
// would have to be escaped.
QString Coloured(const QString &text, const QColor &colour)
{
    return "<span style='color:" + colour.name() + "'>" + text + "</span>";
}
QString Heading(const char *text) { return "<b>" + Coloured(text, Colour::Alarm) + "</b>"; }
QString Hint(const char *text) { return Coloured(text, Colour::Title); }

// Lines are broken by hand: an entry ends in a line break when joined, and an empty entry leaves a
// blank line.
QStringList Page()
{
    return {
        Heading("普通驱动打印："),
        "普通驱动打印，是指在本机（本地）添加打印机后，在软件里再指定使用本地打印机来进行打印的方式。",
        "在本机上添加的打印机，可以是连接到本机的打印机，也可以是其它计算机上连接的打印机，或者是添加到本机的",
        "网络接口的打印机。在本机上添加这样的打印机，是要提供相应的驱动程序的。",
        "",
        Heading("网络集中打印："),
        "网络集中打印，是指通过连接在网络上的网口打印机（网络接口的打印机可以通过交换机或者路由器接入网络）进",
        "进行打印。本机上不再需要安装这些打印机的驱动。在本餐饮软件中设置好网口打印机的IP及端口后，通过软件中",
        "的“网络打印服务”程序进行打印任务的监控与处理。",
        "",
        Heading("两种打印类型的区别："),
        Hint("普通驱动打印") +
            "，该方式比较常用，在本机添加完打印机，在软件的打印设置选项中直接选择后，即可进行打印工作。",
        "但是，软件无法准确获知发送到打印机的打印任务是否成功完成。若计算机与打印机出现通讯错误或者打印机出现故",
        "障，会导致“丢单”（软件已发出打印命令，而打印机并未执行打印）问题的发生。",
        Hint("网络集中打印") +
            "，该方式使用网络接口的打印机，可以和计算机进行通讯。通过软件的“网络打印服务”程序，可以和",
        "打印机取得联系，获取打印机及打印任务的实时状态并加以相应控制。这样，可以有效解决因网络中的通讯错误或者",
        "打印机故障导致的“丢单”现象的发生，从而保证客户业务的准确与稳定进行。",
        Hint(
            "<br>软件中默认使用“普通驱动打印”类型。“网络打印服务”程序不在本软件内：没有另外安装时，请不要选择网络集中打印。"),
        Hint(
            "另外：后厨单、划菜单的打印类型会自动保持一致。即指定了其中一种单的打印类型，另一个也会自动变为相同类型。"),
    };
}

} // namespace

TFhelp_print_type::TFhelp_print_type() : TFbaseform("“打印类型”如何选择的解释说明")
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    // The leading bold tag lets QLabel recognise rich text by itself.
    page->addWidget(new QLabel(Page().join("<br>")));
    auto *bar = new QHBoxLayout;
    bar->addStretch();
    AddCancelButton(bar, "返回(Esc)");
    page->addLayout(bar);
}
