#include "core/tdm.h"
#include "devices/sheets/sheet_writer.h"
#include "rules/members/member_import.h"
#include "screens/members/tf_hygl.h"
#include "screens/members/tf_khgl_add.h"
#include "tests/bench/bench.h"
#include "tests/support/hands.h"

#include <QApplication>

namespace {

void MeasureImport(Bench &bench, tdm &dm)
{
    const QString path = ProgramFolder() + "/members.xls";
    SheetWriter writer;
    writer.AddHeader({"会员卡号", "会员姓名", "卡内余额"});
    for (int card = 1; card <= 5000; ++card) writer.AddRow({{QString::number(2000000 + card)}, {"王小明"}, {"100", true}});
    writer.Save(path);
    MemberImport::Columns columns(MemberImport::Captions().size(), -1);
    columns[MemberImport::Card] = 0;
    columns[MemberImport::Name] = 1;
    columns[MemberImport::Balance] = 2;
    const auto import = [&] {
        const SheetReader sheet(path);
        for (MemberImport rows(dm.db, membersOfMemberhall, sheet, columns); !rows.IsDone();) rows.ImportSome();
    };
    const auto clear = [&] {
        dm.db.ExecuteScript("delete from c_hygl where m_mc = '王小明'; delete from c_hyczjl where hycz_bz = '导入会员时交费'");
    };
    bench.Measure("import of 5,000 members", 10000, import, {clear});
}

} // namespace

void MeasureMembers(Bench &bench, tdm &dm)
{
    dm.db.ExecuteScript("insert into c_hygl (m_bh, m_kh, m_mc, m_mcjm, m_xb, m_yddh, m_lxbh, m_knje, m_jrrq, m_csrq) "
                        "select to_char(1000 + n, 'FM0000000000'), 1000000 + n, '会员' || n, 'HY' || n, '男', 13000000000 + n, "
                        "(select min(hyjb_bh) from c_hyjb), n % 900, '2020-01-01', '1980-01-01' from generate_series(1, 50000) n "
                        "on conflict do nothing; analyze c_hygl");
    bench.Measure("register of 50,000 members", 400, [] {
        TF_hygl members(membersOfMemberhall);
        members.show();
        QApplication::processEvents();
    });
    TF_hygl members(membersOfMemberhall);
    members.show();
    Type(members, "查找会员：", "hy4999");
    bench.Measure("search among them", 85, [&] {
        Press(members, Qt::Key_Return);
        QApplication::processEvents();
    });
    bench.Measure("key in a dialog's member search", 85, [&] { MemberRegister(dm.db).Offered("hy4999", {}); });
    bench.Measure("dialog for a new member", 85, [] {
        TF_khgl_add dialog(membersOfMemberhall);
        dialog.show();
        QApplication::processEvents();
    });
    const auto topUp = [&] { MemberPayments(dm.db, membersOfMemberhall).PayIn("0000001001", {Money("100"), Money("120")}); };
    bench.Measure("top-up", 32, topUp, {.commits = true});
    MeasureImport(bench, dm);
}
