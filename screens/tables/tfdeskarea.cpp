/*
 * Adds or changes one area; its old row goes along into the name check and the saving, so that an
 * existing area is known by its code.
 */
#include "screens/tables/tfdeskarea.h"

tfdeskarea::tfdeskarea(Areas &areas, const Row *row) : EditDialog(row ? "修改餐台区域" : "新增餐台区域", "餐台区域")
{
    const NamedGroup old = row ? NamedGroup::From(*row) : NamedGroup();
    auto *name = AddField("区域名称：", new TextEdit(old.name, 20));
    auto *remark = AddField("备    注：", new MemoEdit(old.remark));

    Required(name, "餐台区域名称尚未填写！");
    Check(
        name, [=, &areas] { return !areas.IsNameTaken(name->Value(), old.row.code); }, "该餐台区域名称已经存在！");
    SaveTo(areas, [=] { return NamedGroup{old.row, name->Value(), remark->Value()}; });
}
