/*
 * Enters or edits one table: the fields start from the given row or from a proposed code, the
 * checks go over them, and SaveTo passes on what was entered.
 */
#include "screens/tables/one_table.h"

#include "ui/forms/boxes.h"

OneTable::OneTable(TableSetup &tables, TableTypes &types, Areas &areas, const Row *row)
    : TableForm("餐台信息", "保存(F5)", types, areas)
{
    const DiningTable old = row ? DiningTable::From(*row) : DiningTable{.row = {tables.ProposeCode()}};
    auto *code = AddField("餐台编号：", new CodeEdit(old.row.code));
    code->setDisabled(row);
    auto *name = AddField("餐台名称：", new TextEdit(old.name));
    AddPlace(old);
    AddNote("注：餐台号建议用三位数字编号，且不要以0开头。以免在使用点菜宝设备时造成不便。");

    // True while a new table still has the code that was proposed when the form opened.
    const auto isProposal = [=, isNew = !row] { return isNew && code->Value() == old.row.code; };
    const auto namesake = [=, &tables] { return tables.AreaOfNamesake(name->Value(), code->Value()); };
    Required(code, "请填写本餐台的编号信息！");
    Check(
        code, [=] { return !code->Value().contains('/'); }, "餐台编号中，不能使用字符[/]！");
    Required(name, "请填写餐台的名称！");
    CheckPlace("请选择本餐台的类型信息！", "请选择本餐台的所属区域信息！");
    if (!row)
        Check(
            code, [=, &tables] { return isProposal() || !tables.IsCodeTaken(code->Value()); },
            "该餐台编号已经存在。请检查确认！");
    // The name alone isn't refused, only together with a namesake. For other names the next check
    // lets the user confirm.
    Check(
        name, [=] { return name->Value() != "吧台零售" || !namesake(); },
        "该餐台名称为内置餐台名称。请设置为其它名称！");
    Check(name, [=] {
        const auto area = namesake();
        return !area || ShowConfirmBox("“" + *area + "”里已有餐台[" + name->Value() +
                                       "]。<br>同名的餐台不能同时开台，小票上也分不清。<br>确定要保存吗？") ==
                            BoxAnswer::Confirmed;
    });
    AskIfNotPrintable(name);
    SaveTo(tables, [=, this] {
        // A proposal left as it was is passed on as an empty code, not as the number shown; a code
        // typed by hand goes as typed.
        const SeenRow table{isProposal() ? QString() : code->Value(), old.row.id};
        return DiningTable{table, name->Value(), type_->Chosen(), area_->Chosen(), seats_->Value()};
    });
}
