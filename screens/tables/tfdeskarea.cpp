#include "screens/tables/tfdeskarea.h"

tfdeskarea::tfdeskarea(Areas &areas, const Row *row, Areas::WorkedBy point) : EditDialog(row ? "修改餐台区域" : "新增餐台区域", "餐台区域")
{
    const Area old = row ? Area::From(*row) : Area();
    auto *name = AddField("区域名称：", new TextEdit(old.ctqy_mc, 20));
    auto *remark = AddField("备    注：", new MemoEdit(old.ctqy_bz));

    Required(name, "餐台区域名称尚未填写！");
    Check(
        name, [=, &areas] { return !areas.IsNameTaken(name->Value(), old.ctqy_bh); }, "该餐台区域名称已经存在！");
    OnSave([=, &areas] { return areas.Save({old.ctqy_bh, name->Value(), remark->Value()}, point); });
}
