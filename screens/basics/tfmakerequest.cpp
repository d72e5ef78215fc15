#include "screens/basics/tfmakerequest.h"

tfmakerequest::tfmakerequest(CookingRequests &requests, const Row *row)
    : EditDialog(row ? "修改制作要求" : "新增制作要求", "制作要求")
{
    const CookingRequest old = row ? CookingRequest::From(*row) : CookingRequest();
    const Option all{"-1", "所有分类"};
    std::vector<Option> categories = OptionsOf(requests.Categories(), "cpxl_bh", "cpxl_mc");
    categories.insert(categories.begin(), all);

    auto *content = AddField("要求内容：", new TextEdit(old.text, 20));
    auto *category = AddField("要求类型：", new ChoiceEdit(categories, old.category.code));
    if (category->currentIndex() < 0) category->SetValue(all.code); // its category has been deleted

    Required(content, "要求内容尚未填写！");
    Check(
        content, [=, &requests] { return !requests.IsTaken(content->Value(), old.row.code); },
        "该制作要求内容已经存在！");
    AskIfNotPrintable(content);
    // Against what is stored: a request whose category is gone falls back to all of them.
    OnSave([=, &requests] { return requests.Save({old.row, content->Value(), old.charge, category->Chosen()}, old); });
}
