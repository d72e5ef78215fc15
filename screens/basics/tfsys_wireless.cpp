/*
 * Builds a setup page with two lists, one of handsets and one of base stations. Each list is
 * described by functions that read, edit and remove rows through the page's own handsets_ and
 * bases_, so the page has to outlive its lists. The handset editor gets bases_ as well, because a
 * handset can't be saved without a base station.
 */
#include "screens/basics/tfsys_wireless.h"

#include "screens/basics/tfwirebase_edit.h"
#include "screens/basics/tfwireless_edit.h"

namespace {

// Both lists share the reference to the manual and the closing hint about serial ports; only the
// topic and its explanation differ.
QStringList Help(const QString &topic, const QString &explanation)
{
    return HelpText(
        topic, explanation + "\n    无线点菜设备的设置使用方法，可以参考软件帮助文档中的相应章节。",
        "在软件中录入手持机设备前，要设置好对应基站使用的串口（COM口）。这里设置完毕后，需要运行软件安装包中的“无线点菜服务器”"
        "程序，来实现对设备的对接支持。若业务中不使用无线点菜宝，则此处可以不用设置。");
}

} // namespace

tfsys_wireless::tfsys_wireless(Database &db) : SetupPage("无线点菜设置"), handsets_(db), bases_(db)
{
    // The export command needs the grid of this list. EditHandset runs before the pointer is set,
    // which does no harm: the command reads it through the page only when it is run.
    handsetList_ = &AddList(EditHandset());
    AddList(EditBaseStation());
}

ListPage::Description tfsys_wireless::EditHandset()
{
    // The last column doesn't show its field as it is stored: RolesInWords makes the text from the
    // whole row. The edit function passes its row pointer on, and null there opens the dialog for
    // a new handset.
    return {
        .title = "无线下单、手持机设置 ",
        .what = "手持机",
        .key = "dcbsz_bh",
        .columns = {{"编号", "dcbsz_bh"},
                    {"出厂编号", "dcbsz_xlh"},
                    {"所属营业站点", "yyzd_mc"},
                    {"无线基站", "jzsz_bz"},
                    {"备注", "dcbsz_bz"},
                    {"开台时选择的服务员", "dcbsz_fwy_as",
                     Computed{[](const Row &row) { return Handset::From(row).RolesInWords(); }}}},
        .rows = [this] { return handsets_.List(); },
        .edit = [this](const Row *row) { return tfwireless_edit(handsets_, bases_, row).Run(); },
        .mayRemove = {Confirmed("确定要删除该点菜宝登记信息量吗？")},
        .remove = [this](const SeenRow &row) { handsets_.Remove(row); },
        .help = Help(
            "无线下单、手持机设置",
            "无线下单，即无线点菜，就是使用无线手持设备（点菜宝）进行无线下单。使用该设备，可以不用到工作台记录宾客的下单内容，"
            "在宾客点菜时，就直接下单，软件系统会自动进行后厨的打印。可以极大提高工作效率。"),
        .commands = {{"导出", [this](const Row &) { ExportGridToXls(handsetList_->GetGrid(), "无线手持机"); },
                      "export"}},
    };
}

ListPage::Description tfsys_wireless::EditBaseStation()
{
    // The key is the id and not the station number that the operator sees in the first column.
    return {
        .title = "无线点菜（下单）基站设置 ",
        .what = "无线基站",
        .key = "id",
        .columns = {{"基站编号", "jzsz_bh"}, {"基站连接端口", "jzsz_jk"}, {"无线基站说明", "jzsz_bz"}},
        .rows = [this] { return bases_.List(); },
        .edit = [this](const Row *row) { return tfwirebase_edit(bases_, row).Run(); },
        .mayRemove = {Confirmed("确定要删除无线基站信息量吗？")},
        .remove = [this](const SeenRow &row) { bases_.Remove(row); },
        .help = Help(
            "无线（点菜）下单基站设置",
            "点菜宝是无线设备，需要通过一个称为“基站”的设备与计算机进行无线通讯。基站与计算机之间使用串口线进行连接。"
            "使用哪个串口连接的，就需要在这里设置好用的是哪个串口，否则设备将不能正常工作。"),
    };
}
