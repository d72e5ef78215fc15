/*
 * Drives the setup pages through their dialogs and compares the fields read back and the system
 * log with what was done. The fixture plants spare rows marked 9009, which the first two tests
 * find in the lists, change and, in the second, delete. The third test plays fixed changes on
 * demonstration rows and expects the exact wording of the log. Boxes are confirmed automatically
 * and their last text is kept, so that a dialog that refuses to close can fail the test with its
 * reason. Reading the log also empties it, which is why the tests call Logged() before a step they
 * want to judge.
 */
#include "screens/front/setup_pages.h"
#include "tests/screens/catalogue/setup_page_test.h"
#include "ui/forms/edit_dialog.h"
#include "ui/forms/tfinputmsg.h"

#include <ranges>

namespace {

// Somebody changes a setting for a minute. The system log tells the owner, whatever the page.
class SettingsLogTest : public DataModuleTest {
protected:
    // The loop clones the newest row of each table and overrides some columns through jsonb. The
    // column prefix is the table name without its first two characters: c_jcsd gives jcsd_bh =
    // '9009' and jcsd_mc = '闲置'. Keys for which a table has no column are ignored by
    // jsonb_populate_record, so one statement suits them all. The new id comes from the table's
    // own sequence and cannot clash with later rows.
    SettingsLogTest() : DataModuleTest(TestDatabase::Demonstration, &boxes)
    {
        // Of each kind one that nothing needs.
        for (const char *name :
             {"c_jcsd",  "c_zzyq", "c_fkfs",   "c_fwffa", "s_splx", "s_spxx", "c_cpdl", "c_cpxl", "c_cpxx",
              "c_czyqx", "c_czy",  "c_yglx",   "c_ygbm",  "c_ygxx", "s_ckxx", "c_cpfa", "c_cpbm", "c_yhfa",
              "c_hyjb",  "c_hycz", "c_hyjffa", "c_cd",    "c_ctxx", "c_ctqy", "c_ctlx", "c_yyzd"})
            dm.db.ExecuteScript(QString("insert into %1 select (jsonb_populate_record(null::%1, to_jsonb(one) || "
                                        "jsonb_build_object('id', nextval(pg_get_serial_sequence('%1', 'id')), "
                                        "'%2_bh', '9009', '%2_mc', '闲置', '%2_xtnz', 0, '%2_wz', 5))).* "
                                        "from (select * from %1 order by id desc limit 1) one")
                                    .arg(name, QString(name).mid(2)));
        // Adds what cloning cannot give: rows for tables that are not in the loop, and details
        // that hang on a 9009 row so that the detail lists show something. Where a detail must
        // point to an area, a subcategory or a store, the query avoids 9009, because a spare in
        // use would no longer be one that nothing needs.
        dm.db.ExecuteScript(
            "update c_czy set czy_qxzbh = '9009' where czy_bh = '9009';"
            "insert into c_dw (dw_mc) values ('9009');"
            "insert into c_jszd (jszd_bh, jszd_mc) values ('9009', '棋牌');"
            "insert into c_hyjc (hyjc_bh, hyjc_mc) values ('9009', '啤酒卡');"
            "insert into c_hyjcmx (hyjcmx_hyjcbh, hyjcmx_cpbh, hyjcmx_xcxssl) values ('9009', '0801', 9);"
            "insert into c_hyjcmx (hyjcmx_hyjcbh, hyjcmx_cpbh, hyjcmx_xcxssl) values ('9009', '0802', 9);"
            "insert into c_cdmx (cdmx_cdbh, cdmx_cpbh) values ('9009', '0801');"
            "insert into c_yyzdqy (yyzdqy_zdbh, yyzdqy_qybh) "
            "select '9009', max(ctqy_bh) from c_ctqy where ctqy_bh <> '9009';"
            "insert into c_hyjffamx (hyjffamx_jffabh, hyjffamx_lx, hyjffamx_bh) values ('9009', 1, '0801');"
            "insert into c_tcfa (tcfa_mc) values ('前厅');"
            "insert into c_ygtc (ygtc_famc, ygtc_zd_cp, ygtc_yglxbh) select '前厅', 1, min(yglx_bh) from c_yglx;"
            "insert into c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh, cpfamx_cpckbh) "
            "select '9009', max(cpxl_bh), max(cpbm_bh), max(ckxx_bh) from c_cpxl, c_cpbm, s_ckxx "
            "where '9009' not in (cpxl_bh, cpbm_bh, ckxx_bh);"
            "insert into c_jzsz (jzsz_bh, jzsz_jk, jzsz_bz) values (1, 'COM1', '大厅'), (2, 'COM3', '庭院');"
            "insert into c_dcbsz (dcbsz_bh, dcbsz_xlh, dcbsz_jzbh, dcbsz_jcjk, dcbsz_yyzdbh) "
            "select '9009', 'X1', 2, 'COM3', min(yyzd_bh) from c_yyzd;"
            "insert into c_jsqt (jsqt_bh, jsqt_mc) values ('9009', '客房')");
        // Confirms whatever is asked, including whether to delete, and remembers the text for the
        // exceptions thrown below.
        AnswerBoxesWith([this](BoxKind, const QString &text) {
            told = text;
            return BoxAnswer::Confirmed;
        });
    }

    // Gives one line for each entry, as type：content in the order of the ids. Without entries
    // coalesce makes it an empty string, and a single entry holds no line break, which the tests
    // use to count.
    std::string Logged() // since the last look
    {
        const QString rows = Value("select coalesce(string_agg(concat(xtrz_lx, '：', xtrz_nr), '\n' order by id), '') "
                                   "from c_xtrz");
        // Emptying the table here is what limits the next call to newer entries.
        dm.db.Execute("delete from c_xtrz");
        return rows.toStdString();
    }

    BoxPrompts boxes;
    QString told; // by the last box
};

// Keeps the order in which findChildren meets the lists; the deletion test walks it backwards.
std::vector<ListPage *> ListsOf(const SetupPage &page)
{
    std::vector<ListPage *> lists;
    for (QWidget *widget : page.findChildren<QWidget *>())
        if (auto *list = dynamic_cast<ListPage *>(widget)) lists.push_back(list);
    return lists;
}

// Searches all columns, since the lists differ in where they show 9009. The first hit ends both
// loops; without one the grid keeps its choice.
void ChooseSpare(Grid &list)
{
    for (const Row &row : list.GetRows())
        for (const QByteArray &column : row.ColumnNames())
            if (row.Text(column) == "9009") return list.GoTo("9009");
}

// Returns the row on which the list stands after the spares have been chosen in all lists of the
// page. That is not necessarily a spare: a list without 9009 gives its current row, and an empty
// one gives nothing, which callers must check.
std::optional<Row> SpareRow(const SetupPage &page, ListPage &list)
{
    BringToFront(&list);
    // Loads first, so that the rows to choose from are those now stored.
    list.Load();
    for (ListPage *one : ListsOf(page)) ChooseSpare(one->GetGrid()); // details show those of the chosen row
    return list.GetGrid().Current();
}

} // namespace

// Who adds a field shows it, takes it from there, stores it and reads it again.
TEST_F(SettingsLogTest, WhatIsSavedIsThereAgain)
{
    // Collects the lists in which a saved row can no longer be found under its key.
    QStringList moved;
    for (const SetupPageEntry &entry : SetupPages()) {
        const std::unique_ptr<SetupPage> page(entry.make());
        page->FormShow();
        page->show();
        for (ListPage *list : ListsOf(*page)) {
            const ListPage::Description &about = list->GetDescription();
            SCOPED_TRACE(about.what.toStdString());
            const auto row = SpareRow(*page, *list);
            if (!row || !about.edit) continue;
            ShownFields saved;
            WhenShown<TFbaseform>([&](TFbaseform &dialog) {
                // Rejecting such a form leaves nothing to compare; when edit then returns no key,
                // the list is skipped below.
                if (!dynamic_cast<EditDialog *>(&dialog)) return dialog.reject(); // it asks for one text
                ChangeEachField(dialog, about.what);
                // Read before saving, as this is what the second dialog has to show again.
                saved = ReadFields(dialog);
                Press(dialog, Qt::Key_F5);
                // A dialog still visible after F5 has refused the input. Throwing ends the test
                // with the text of the last box instead of leaving it in the open dialog.
                if (dialog.isVisible()) throw std::runtime_error(told.toStdString());
            });
            // Opens the dialog and returns once it is closed, so the hook above must be in place
            // by now. The returned key is used to find the row again, because changing each field
            // may have changed the code as well.
            const auto key = about.edit(&*row);
            if (!key) continue;
            list->Load();
            list->GetGrid().GoTo(*key);
            const auto changed = list->GetGrid().Current();
            if (!changed) {
                moved << about.what;
                continue;
            }
            // Opens the reloaded row and compares field by field; an empty text means no
            // difference. Escape leaves without saving again.
            WhenShown<EditDialog>([&](EditDialog &dialog) {
                EXPECT_EQ(ChangesText(saved, ReadFields(dialog)).toStdString(), "");
                Press(dialog, Qt::Key_Escape);
            });
            about.edit(&*changed);
        }
    }
    // The operator's group is among the changed fields, and his list shows those of the chosen
    // group, so he alone may vanish from his list.
    EXPECT_EQ(moved.join(" ").toStdString(), "操作员") << "to another group";
}

TEST_F(SettingsLogTest, TellsOfEachPageWhatIsChangedAndDeleted)
{
    // A list with an edit function and a spare row needs an entry here, or the assertion below
    // stops the test. An empty field name stands for a list that asks for its one text in a
    // TfInputMsg instead of a dialog with captions.
    const std::map<QString, QString> fields{
        // of what each list has: a field of its dialog
        {"就餐时段", "时段名称："},
        {"制作要求", "要求内容："},
        {"付款方式", "备    注："},
        {"服务费收取方案", "备    注："},
        {"钟点计费方案", "方案名称："},
        {"全天计费方案", "方案名称："},
        {"物料", "备    注："},
        {"物料分类", "备    注："},
        {"物料单位", "显示顺序："},
        {"菜品", "第一别名："},
        {"菜品大类", "备    注："},
        {"菜品小类", "备    注："},
        {"权限组", "备注："},
        {"操作员", "备    注："},
        {"员工", "联系地址："},
        {"员工类型", "备　　注："},
        {"行政部门", "备　　注："},
        {"员工提成方案", "备注："},
        {"仓库", "备    注："},
        {"出品方案", "备注："},
        {"出品部", "备　　注："},
        {"优惠方案", "方案名称："},
        {"特价菜品", "会员特价："},
        {"会员类型", "类型名称："},
        {"自定义折兑比例", "储值名称："},
        {"积分方案", "方案名称："},
        {"计次或计时方式", "计次或计时名称："},
        {"计次计时项目", "total"},
        {"菜单", "备注："},
        {"餐台", "餐台名称："},
        {"餐台区域", "备    注："},
        {"餐台类型", "类型名称："},
        {"营业站点", "备    注："},
        {"手持机", "设备备注信息："},
        {"无线基站", "连接端口："},
        {"退菜原因", ""},
        {"赠菜原因", ""},
        {"免单原因", ""},
    };
    // Lists whose row is still there after the deletion; none is expected at the end.
    QStringList kept;
    for (const SetupPageEntry &entry : SetupPages()) {
        const std::unique_ptr<SetupPage> page(entry.make());
        page->FormShow();
        page->show();
        for (ListPage *list : ListsOf(*page) | std::views::reverse) { // details go before what they belong to
            const ListPage::Description &about = list->GetDescription();
            SCOPED_TRACE(about.what.toStdString());
            const auto row = SpareRow(*page, *list);
            if (!row || (!about.edit && !about.remove)) continue;
            // Throws away what earlier steps have logged.
            Logged();
            if (about.edit) {
                ASSERT_TRUE(fields.contains(about.what)) << "which field of its dialog can be changed?";
                const QString field = fields.at(about.what);
                // Opens the editor for the current row, types the text and saves. With an empty
                // text it saves untouched, which serves the second half of the check. Reloading
                // afterwards makes the next call start from the stored values.
                const auto change = [&](const QString &text) {
                    if (field.isEmpty())
                        WhenShown<TfInputMsg>([&](TfInputMsg &box) {
                            if (!text.isEmpty()) TypeInto(*box.focusWidget(), text);
                            Press(box, Qt::Key_Return);
                        });
                    else
                        WhenShown<TFbaseform>([&](TFbaseform &dialog) {
                            if (!text.isEmpty()) Type(dialog, field, text);
                            Press(dialog, Qt::Key_F5);
                            if (dialog.isVisible()) throw std::runtime_error(told.toStdString());
                        });
                    // Fetched anew in each call, because the row from before the last reload holds
                    // old values.
                    const auto chosen = list->GetGrid().Current();
                    about.edit(&*chosen);
                    list->Load();
                };
                // 77 can be typed into names as well as numbers. The base station's field is a
                // port, and the fixture has used COM1 and COM3 already, so COM2 is a real change
                // that collides with neither.
                const QString text = about.what == "无线基站" ? "COM2" : "77";
                change(text);
                const std::string logged = Logged();
                EXPECT_THAT(logged, testing::HasSubstr(text.toStdString())) << "what was changed";
                // No line break means no second entry; that there is one at all follows from the
                // check before.
                EXPECT_EQ(std::ranges::count(logged, '\n'), 0) << logged;
                // Saving the same values again must not leave a trace.
                change({});
                EXPECT_EQ(Logged(), "") << "nothing was changed";
            }
            if (!about.remove) continue;
            const size_t rows = list->GetGrid().AllRows().size();
            list->GetGrid().setFocus();
            // Lists that take keys are tried with Delete, the others through their context menu,
            // by the caption from their own menu or else the default one. The focus is set before,
            // so that the key reaches this grid.
            if (about.gridKeys) Press(*page, Qt::Key_Delete);
            else ClickInMenu(list->GetGrid().View(), about.menu.value_or(ListPage::Menu()).remove);
            const std::string logged = Logged();
            // An unchanged number of rows means that the deletion was refused, and then nothing
            // may be logged. Otherwise the entry must speak of a deletion or end a list of old
            // values with ，现无, meaning that nothing is left.
            if (list->GetGrid().AllRows().size() == rows) {
                kept << about.what;
                EXPECT_EQ(logged, "");
            } else {
                EXPECT_THAT(logged, testing::AnyOf(testing::HasSubstr("删除"), testing::HasSubstr("，现无")));
            }
        }
    }
    EXPECT_EQ(kept.join(" ").toStdString(), "");
}

// What was played on a busy evening.
TEST_F(SettingsLogTest, NamesEachFieldByItsCaption)
{
    // One change in one dialog with the complete log entry it must cause. An empty trace means
    // that nothing may be logged.
    struct Trick {
        SetupTag page;
        QString what, row; // of a list; no row: a new one
        std::function<void(TFbaseform &dialog)> play;
        const char *trace;
    };
    // These helpers return a function that runs later, when the dialog is shown, so they capture
    // by value; the pointers lead to string literals, which outlive it.
    const auto click = [](const char *caption) { return [=](TFbaseform &dialog) { Click(dialog, caption); }; };
    const auto type = [](const char *field, const char *text) {
        return [=](TFbaseform &dialog) { Type(dialog, field, text); };
    };
    const auto typeInCell = [](const char *row, const char *column, const char *text) {
        return [=](TFbaseform &dialog) { TypeInCell(dialog, row, column, text); };
    };
    // The cases share one database and run in this order. The first two click the same box of dish
    // 0402: the first turns 否 into 是, and the second finds 是 and turns it back. Swapped, both
    // would fail.
    for (const Trick &trick : {
             Trick{SetupTag::Dishes, "菜品", "0402", click("需要称重"),
                   "修改菜品信息：菜品编号：0402，菜品名称：水煮鱼，需要称重：原否，现是"},
             Trick{SetupTag::Dishes, "菜品", "0402", click("需要称重"),
                   "修改菜品信息：菜品编号：0402，菜品名称：水煮鱼，需要称重：原是，现否"},
             Trick{SetupTag::Dishes, "菜品", "",
                   [](TFbaseform &dialog) {
                       Type(dialog, "菜品类别：", "水产");
                       Type(dialog, "菜品编号：", "0999");
                       Type(dialog, "菜品名称：", "香辣蟹(例)");
                       Type(dialog, "计价单位：", "份");
                       Type(dialog, "标准售价：", "1");
                   },
                   "新增菜品信息：菜品类别：水产，菜品编号：0999，菜品名称：香辣蟹(例)，计价单位：份，成本价：0.00，"
                   "加工时长：0分钟，计价方式：按指定销售价，标准售价：1.00，会员售价：1.00"},
             Trick{SetupTag::Dishes, "菜品", "0402", type("标准售价：", "78"), ""}, // as it was
             Trick{SetupTag::Employees, "员工", "王小梅", type("员工类型：", "闲置"),
                   "修改员工信息：工号：1001，姓名：王小梅，员工类型：原服务员，现闲置"},
             Trick{SetupTag::Members, "会员类型", "普通卡", type("积分方案：", "不参与积分"),
                   "修改会员类型：类型名称：普通卡，积分方案：原消费积分，现不参与积分"},
             Trick{SetupTag::Members, "积分方案", "消费积分", type("每消费", "0.01"),
                   "修改会员积分方案：方案名称：消费积分，每消费：原1.00元积1分，现0.01元积1分"},
             Trick{SetupTag::Basics, "就餐时段", "晚餐", type("起始时间：", "23:00"),
                   "修改就餐时段：时段名称：晚餐，起始时间：原16:30，现23:00"},
             Trick{SetupTag::Basics, "服务费收取方案", "包厢服务费", type("计费比例：", "0"),
                   "修改服务方案：方案名称：包厢服务费，计费比例：原0.10，现0.00"},
             Trick{SetupTag::Basics, "付款方式", "代金券", type("收入类型：", "现金收入"),
                   "修改付款方式：付款方式：代金券，收入类型：原非现金收入，现现金收入"},
             Trick{SetupTag::Tables, "餐台类型", "包厢", type("最低消费：", "0"),
                   "修改餐台类型：类型名称：包厢，最低消费：原300.00元每桌，现0.00元每桌"},
             Trick{SetupTag::Tables, "餐台", "B3", type("餐台类型：", "散台"),
                   "修改餐台信息：餐台编号：B3，餐台名称：桂花，餐台类型：原包厢，现散台"},
             Trick{SetupTag::Discounts, "优惠方案", "会员九折", type("整单折扣比例：", "0.1"),
                   "修改优惠方案：方案名称：会员九折，整单折扣比例：原0.90，现0.10"},
             Trick{SetupTag::Menus, "菜单", "默认菜单", typeInCell("凉拌黄瓜", "标准价格", "1"),
                   "修改菜单：菜单名称：默认菜单，已选菜品：原0201 凉拌黄瓜 凉菜 标准价格16 会员价格14，"
                   "现0201 凉拌黄瓜 凉菜 标准价格1 会员价格14"},
         }) {
        SCOPED_TRACE(trick.trace);
        const auto entry = std::ranges::find(SetupPages(), trick.page, &SetupPageEntry::tag);
        const std::unique_ptr<SetupPage> page(entry->make());
        page->FormShow();
        page->show();
        // Needs a name of its own, since std::ranges::find returns no usable iterator for a
        // temporary vector.
        const auto lists = ListsOf(*page);
        ListPage &list = **std::ranges::find(lists, trick.what,
                                             [](ListPage *one) { return one->GetDescription().what; });
        BringToFront(&list);
        list.Load();
        // Stays empty for a case without a row, and edit then gets a null pointer, which opens the
        // dialog for a new one. Otherwise a row matches if one of its columns shows exactly the
        // given text.
        std::optional<Row> row;
        for (const Row &one : list.GetGrid().GetRows())
            for (const QByteArray &column : one.ColumnNames())
                if (!trick.row.isEmpty() && one.Text(column) == trick.row) row = one;
        Logged();
        WhenShown<TFbaseform>([&](TFbaseform &dialog) {
            trick.play(dialog);
            Press(dialog, Qt::Key_F5);
            if (dialog.isVisible()) throw std::runtime_error(told.toStdString());
        });
        list.GetDescription().edit(row ? &*row : nullptr);
        // Compares the whole text, so a field that was not changed may appear just where the trace
        // names it, as the code and name of the dish do.
        EXPECT_EQ(Logged(), trick.trace);
    }
}
