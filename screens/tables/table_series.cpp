/*
 * Collects the pattern for a run of table codes and has TableSetup add them in one go. The check
 * for namesakes and the saving both build their TableBatch with the same lambda, so the user is
 * asked about the same tables that are then added.
 */
#include "screens/tables/table_series.h"

#include "ui/forms/boxes.h"

#include <QRegularExpressionValidator>

namespace {
// The message of the check below spells this number out, so both have to change together.
constexpr int mostAtOnce = 50;
}

TableSeries::TableSeries(TableSetup &tables, TableTypes &types, Areas &areas)
    : TableForm("批量添加", "添加(F5)", types, areas)
{
    const auto addField = [this](const QString &caption, auto *field, const QString &hint) {
        field->setToolTip(hint);
        return AddField(caption, field);
    };
    auto *prefix = addField("台号前缀：", new TextEdit({}, 10), "餐台编号的前缀");
    auto *first = addField("起始数字：", new NumberEdit, "即，从数字几开始指生成指定个数的餐台编号");
    auto *count = addField("餐台个数：", new NumberEdit, "本次生成多少个餐台编号");
    auto *digits = addField("台号长度：", new NumberEdit,
                            "餐台号的前缀和后缀之间的数字位数。长度设置为0，则表示不限制长度。");
    digits->setMaxLength(2);
    auto *skipped = addField("跳过数字：", new TextEdit, "中间用逗号分隔。如，逢4和7跳过，则填写：4,7");
    // Empty text and stray commas as in "4,,7" get through as well, so whatever splits this has to
    // cope with empty pieces.
    skipped->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9,]*"), skipped));
    auto *suffix = addField("台号后缀：", new TextEdit({}, 10), "餐台编号的后缀");
    AddPlace({});
    AddNote("注：批量添加时，餐台名称等同餐台号。");

    Check(
        prefix, [=] { return !prefix->Value().contains('/'); }, "餐台号的前缀中，不能使用字符[/]！");
    Check(
        suffix, [=] { return !suffix->Value().contains('/'); }, "餐台号的后缀中，不能使用字符[/]！");
    Check(
        count, [=] { return count->Value() > 0; }, "自动添加生成的餐台数量必须大于零！");
    Check(
        count, [=] { return count->Value() <= mostAtOnce; }, "每一次批量添加的餐台数量不能超过50个！");
    CheckPlace("请选择餐台的类型信息！", "请选择餐台的所属区域信息！");
    // The capture copies the pointers to the fields, not their contents, so each call reads what
    // is entered at that moment.
    const auto batch = [=, this] {
        return TableBatch{.prefix = prefix->Value(),
                          .suffix = suffix->Value(),
                          .first = first->Value(),
                          .count = count->Value(),
                          .digits = digits->Value(),
                          .skipped = skipped->Value(),
                          .type = type_->Chosen(),
                          .area = area_->Chosen(),
                          .seats = seats_->Value()};
    };
    // No namesakes means no question. With A1 and A2 taken, the join makes the text read
    // [A1]、[A2].
    Check(prefix, [=, &tables] {
        const QStringList taken = tables.Namesakes(batch());
        return taken.isEmpty() || ShowConfirmBox("已有餐台[" + taken.join("]、[") +
                                                 "]。<br>同名的餐台不能同时开台，小票上也分不清。<br>确定要保存吗？") ==
                                      BoxAnswer::Confirmed;
    });
    // The condition never holds, so this question is put whenever the check is reached.
    Ask(
        prefix, [] { return false; }, "[批量添加餐台]操作将会自动产生大量餐台信息。<br>确定要执行本操作吗？");
    OnSave([=, &tables] { return tables.Add(batch()); });
}
