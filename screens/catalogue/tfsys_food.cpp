/*
 * Builds the setup page for dishes and their two levels of categories, with three lists added in a
 * fixed order. Each Edit method except EditMnemonic returns a description whose callbacks read,
 * edit and remove through the rule objects held by the page. Those callbacks capture this, so the
 * page must outlive its lists. EditMnemonic is the exception: it is a command of the dish list
 * that changes one field directly, without the full dialog.
 */
#include "screens/catalogue/tfsys_food.h"

#include "core/setting_log.h"
#include "core/system_log.h"
#include "screens/catalogue/tffoodbigtype.h"
#include "screens/catalogue/tffoodedit.h"
#include "screens/catalogue/tffoodsmalltype.h"
#include "ui/forms/boxes.h"

// The rule objects are set up in the initialiser list because the descriptions added below refer
// to them through this.
tfsys_food::tfsys_food(Database &db)
    : SetupPage("菜品信息设置 "), db_(db), dishes_(db), bigCategories_(db), categories_(db)
{
    // The order of these calls is the order in which the lists are added: dishes first, then big
    // and small categories.
    AddList(EditDish());
    AddList(EditBigCategory());
    AddList(EditSmallCategory());
}

// The list shows names of categories but finds a dish by cpxx_bh, which serves as key, in the test
// for use and in the search. The search also covers fields that have no column, such as cpxx_jm
// and cpxx_dbh, so a row can match on text that is not visible in it.
ListPage::Description tfsys_food::EditDish()
{
    // Shared captions that divide the columns into two groups: eight columns stand under the first
    // and five under the second. A column joins a group by carrying the same text, so a new one
    // should use these constants.
    const QString basics = "基本信息", others = "其它";
    return {
        .title = "菜品信息管理 ",
        .what = "菜品",
        .key = "cpxx_bh",
        .columns =
            {
                {"菜品编码", "cpxx_bh", PlainText{}, Footer::None, basics},
                {"菜品名称", "cpxx_mc", PlainText{}, Footer::None, basics},
                {"所属大类", "cpdl_mc", PlainText{}, Footer::None, basics},
                {"所属小类", "cpxl_mc", PlainText{}, Footer::None, basics},
                {"单位", "cpxx_dw", PlainText{}, Footer::None, basics},
                {"标准价", "cpxx_bzdj", Amount{}, Footer::None, basics},
                {"会员价", "cpxx_hydj", Amount{}, Footer::None, basics},
                {"成本价", "cpxx_cbj", Amount{}, Footer::None, basics},
                {"是否套餐", "cpxx_sftcxm", CheckBox{}, Footer::None, others},
                {"是否时价菜", "cpxx_sfsjc", CheckBox{}, Footer::None, others},
                {"是否需要称重", "cpxx_sfxycz", CheckBox{}, Footer::None, others},
                {"不参与最低消费", "cpxx_sfcyzdxf", CheckBox{}, Footer::None, others},
                {"是否停用", "cpxx_sfjy", CheckBox{}, Footer::None, others},
            },
        .rows = [this] { return dishes_.List(); },
        .edit = [this](const Row *row) { return tffoodedit(db_, row).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { dishes_.MustBeUnused(row.Text("cpxx_bh")); }),
                      Confirmed("确定要删除该菜品信息吗？")},
        .remove = [this](const SeenRow &row) { dishes_.Remove(row); },
        .hint = "单击鼠标右键，可进行快捷操作。",
        .help = HelpText("菜品信息管理", "菜品信息可以理解为经营过程中，可以提供给宾客进行消费的菜品、酒水、服务等。",
                         "在进行菜品信息录入前，需要先设置菜品的“大类”、“小类”。\n"
                         "    菜单有自己的售价。在这里调价时，可以让菜单也使用新价格。"),
        .search = ListSearch{"输入菜品信息查找：",
                             {"cpxx_bh", "cpxx_jm", "cpxx_jm1", "cpxx_jm2", "cpxx_mc", "cpxx_mc1", "cpxx_mc2",
                              "cpxx_dbh"}},
        .menuCommands = {{"修改简码", [this](const Row &row) { EditMnemonic(row); }}},
        .printsAndExports = true,
    };
}

// Changes the short code of one dish from the row as the list showed it. Nothing is logged or
// stored when the input box is cancelled.
void tfsys_food::EditMnemonic(const Row &dish)
{
    // The old code is kept apart from the text being edited, because the log entry needs both
    // values.
    const QString name = dish.Text("cpxx_mc"), before = dish.Text("cpxx_jm");
    QString mnemonic = before;
    // The box starts with the present code and puts what was typed into mnemonic, so before stays
    // as it was.
    if (InputTextBox("菜品[" + name + "]的简码设置为：", "修改菜品的拼音简码", mnemonic) == InputResult::Cancelled)
        return;
    // The log object is a local that stays alive until the function ends, so it spans the store
    // call below. It must therefore be declared before that call and keep its name; an unnamed
    // temporary would be gone at the end of its own statement.
    const SettingLog log("修改简码", ChangesText({{"菜品[" + name + "]", before, mnemonic}}));
    // Spaces at both ends are dropped before storing: " ab " becomes "ab". SeenRow carries the
    // dish as it was seen in the list, identified by cpxx_bh.
    dishes_.SetMnemonic(SeenRow::From(dish, "cpxx_bh"), mnemonic.trimmed());
}

// Big categories need no other rule object: the dialog, the test for use and the removal all go
// through bigCategories_.
ListPage::Description tfsys_food::EditBigCategory()
{
    return {
        .title = "菜品大类设置 ",
        .what = "菜品大类",
        .key = "cpdl_bh",
        .columns = {{"大类编号", "cpdl_bh"}, {"大类名称", "cpdl_mc"}, {"备注", "cpdl_bz"}},
        .rows = [this] { return bigCategories_.List(); },
        .edit = [this](const Row *row) { return tffoodbigtype(bigCategories_, row).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { bigCategories_.MustBeUnused(row.Text("cpdl_bh")); }),
                      Confirmed("确定要删除该菜品大类信息信息吗？")},
        .remove = [this](const SeenRow &row) { bigCategories_.Remove(row); },
        .help = HelpText(
            "菜品大类设置",
            "菜品的分类可以分两个级别，一个是大类，一个是小类；其中大类中包含有小类。这两个分类在后厨打印、统计分析、结账小票打印等众多"
            "功能模块都会用到。请谨慎设置。",
            "在进行分类前，建议先考虑好要如何划分，以免造成混乱。"),
    };
}

// The dialog gets both rule objects, because a small category belongs to a big one and that parent
// has to be chosen there.
ListPage::Description tfsys_food::EditSmallCategory()
{
    // The two print columns are worded in the negative: a tick means that dishes of this category
    // are left off that slip.
    return {
        .title = "菜品小类设置 ",
        .what = "菜品小类",
        .key = "cpxl_bh",
        .columns = {{"小类编号", "cpxl_bh"},
                    {"小类名称", "cpxl_mc"},
                    {"所属大类", "cpdl_mc"},
                    {"不打印到后厨单", "cpxl_printbackbill", CheckBox{}},
                    {"不打印到划菜单", "cpxl_printcheckbill", CheckBox{}},
                    {"备注", "cpxl_bz"}},
        .rows = [this] { return categories_.List(); },
        .edit = [this](const Row *row) { return tffoodsmalltype(categories_, bigCategories_, row).Run(); },
        .mayRemove = {NotUsed([this](const Row &row) { categories_.MustBeUnused(row.Text("cpxl_bh")); }),
                      Confirmed("确定要删除该菜品小类信息信息吗？")},
        .remove = [this](const SeenRow &row) { categories_.Remove(row); },
        .help = HelpText(
            "菜品小类设置",
            "菜品的分类可以分两个级别，一个是大类，一个是小类；其中大类中包含有小类。这两个分类在后厨打印、统计分析、结账小票打印等众多"
            "功能模块都会用到。在进行分类前，建议先考虑好要如何划分，以免造成混乱。",
            "在设置菜品小类时，可以设置属于该小类的消费项目（菜品），是否打印到后厨单和划菜单上。例如，酒水类的商品，不需要后厨制作，"
            "下单后，就不必打印到后厨单。"),
    };
}
