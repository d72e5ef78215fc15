/*
 * Asks for a required name, passes it to the caller's save and yields it as the result unless save
 * throws.
 */
#include "screens/station/tfprint_newname.h"

tfprint_newname::tfprint_newname(std::function<void(const QString &)> save)
    : TillDialog("新增小票打印格式", "小票格式", "保存(F5)", "退出(Esc)")
{
    auto *name = AddField("小票格式名称：", new TextEdit);
    OnEnterIn(name);
    AddNote("(注：名称不要和已经存在的小票格式名称重复。)");
    Required(name, "请输入小票格式的名称！");
    OnSave([name, save = std::move(save)] {
        save(name->Value());
        return name->Value();
    });
}
