/*
 * Puts the fixed top-up ratio above a list of preset amounts that carry their own bonus. The list
 * half is run by ListPage from the description that Presets builds; the upper half is built by
 * MakeSettings and added to the same layout. ShowSettings fills the two fields and remembers them
 * in shown_, and SaveSettings passes both the typed values and shown_ to TopUpBonus before it
 * reads everything back.
 */
#include "screens/members/tf_hygl_czzdsz.h"

#include "rules/chain/scheme_download.h"
#include "screens/download_button.h"
#include "screens/members/tf_dzycz.h"
#include "screens/setup_page.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/plain_button.h"

#include <QGroupBox>

namespace {

constexpr int ratioDecimals = 3;

// The closures run long after this call returns. They therefore hold db by reference, so it must
// outlive the page, while edit takes a copy of variant.
ListPage::Description Presets(Database &db, const SetupVariant &variant)
{
    return {
        .title = "储值折兑设置 ",
        .what = "自定义折兑比例",
        .key = "hycz_bh",
        .columns = {{"储值名称", "hycz_mc"}, {"储值金额", "hycz_czje", Amount{}}, {"赠送金额", "hycz_zsje", Amount{}}},
        .rows = [&db] { return TopUpBonus(db).Presets(); },
        .edit = [&db, variant](const Row *row) { return TF_dzycz(db, row, variant).Run(); },
        .mayRemove = {Confirmed(variant.asksWhether ? "是否要删除该储值折兑比例?" : "是否要删除储值折兑比例?")},
        .remove = [&db](const SeenRow &row) { TopUpBonus(db).Remove(row); },
        .gridKeys = variant.gridKeys,
        .help = HelpText(
            "储值折兑设置",
            "领会折兑，是一组控制会员储值时会给予多少额外优惠的条件。可以设置以倍数的方式或者以储值多少金额时赠送指定金额的方式"
            "进行储值优惠。以达到吸引消费者前来消费的目的。",
            "这里设置完成后，在会员管理模块进行储值充值的时候，不用操作员去计算应该给会员优惠多少钱，"
            "软件会根据设置自动计算出会员可以实际使用的金额。"),
    };
}

} // namespace

TF_hygl_czzdsz::TF_hygl_czzdsz(Database &db, const SetupVariant &variant)
    : ListPage(Presets(db, variant)), bonus_(db), variant_(variant)
{
    // The cast is unchecked: ListPage must already have set a box layout. The three inserts push
    // down whatever it placed there.
    auto *page = static_cast<QBoxLayout *>(layout());
    page->insertWidget(0, MakeSettings());
    page->insertWidget(1, new ShownText("自义定比例储值", "header"));
    page->insertWidget(2, new ShownText("储值金额未在以下列表中的，将按固定比例折兑。", "caption"));
    // Counted after the inserts, so the spare height goes to the item that the base put last, not
    // to the settings.
    page->setStretch(page->count() - 1, 1);
    // A download may replace the ratio as well as the presets, so both halves are read again.
    const auto reload = [this] {
        ShowSettings();
        Load();
    };
    const Right &right = variant.rights.topUpSettings; // the download overwrites them
    if (variant.downloadsSchemes && Holds(right))
        AddToBar(new DownloadButton(right, "下载总店储值设置", DownloadTopUpBonus, reload));
}

QWidget *TF_hygl_czzdsz::MakeSettings()
{
    auto *save = PlainButton(variant_.fieldKeys ? "保存(F5)" : "保存", [this] { SaveSettings(); });
    save->setProperty("role", "main");
    if (variant_.fieldKeys) PressWith(Qt::Key_F5, save);

    auto *line = new QHBoxLayout;
    line->setSpacing(12);
    AddCaptioned(line, "实际存入金额等于储值金额乘以", ratio_ = new RateEdit({}, ratioDecimals));
    line->addWidget(mayEdit_ = new TickEdit("储值时允许修改实际存入金额", false));
    line->addWidget(save);
    line->addStretch();
    auto *group = new QGroupBox("固定比例储值");
    auto *rows = new QVBoxLayout(group);
    rows->addLayout(line);
    rows->addWidget(new ShownText(
        "例如会员交费100元，这里设置的比例为1.2，那么该会员实际存入卡内的金额为120元。0表示不折兑。", "caption"));
    return group;
}

void TF_hygl_czzdsz::showEvent(QShowEvent *event)
{
    // Spontaneous events come from the window system, as when a minimised window is restored.
    // Reading then would wipe out a ratio that is typed but not yet saved.
    if (!event->spontaneous()) ShowErrorsOf([this] { ShowSettings(); });
}

void TF_hygl_czzdsz::ShowSettings()
{
    const TopUpSettings settings = bonus_.ReadSettings();
    ratio_->SetValue(settings.bonusFactor);
    mayEdit_->setChecked(settings.mayChangeCredit);
    // Taken from the fields instead of from settings, so it has passed through the same editors as
    // the values it is compared with on saving.
    shown_ = Entered();
}

TopUpSettings TF_hygl_czzdsz::Entered() const { return {ratio_->Value(), mayEdit_->Value()}; }

// "0.2" may have been meant as 20 % more, and "12" as 1.2.
bool TF_hygl_czzdsz::IsRatioMeant() const
{
    // Zero (no bonus) and 1 to 2, both ends included, pass without a question. A ratio of 1.2
    // passes; 0.2 asks whether 100 yuan shall become 20, and 12 whether it shall become 1200.
    const Rate ratio = ratio_->Value();
    if (ratio == Rate{} || (ratio >= Rate::Whole(1) && ratio <= Rate::Whole(2))) return true;
    return ShowUnlikelyBox("会员交费100元，将存入[" + Money::Whole(100).Times(ratio).Shortest() +
                           "]元。<br>确定要使用这个比例吗？") == BoxAnswer::Confirmed;
}

void TF_hygl_czzdsz::SaveSettings()
{
    // Both rights are needed, the one for these settings and the one of the page; the second is
    // checked only if the first is held.
    if (!CheckRight(variant_.rights.topUpSettings) || !CheckRight(GetDescription().right)) return;
    if (!IsRatioMeant()) return ratio_->setFocus(Qt::TabFocusReason);
    // If this throws, the fields keep what was typed. Otherwise ShowSettings renews shown_, so
    // that a second save starts from the stored state.
    bonus_.SaveSettings(Entered(), shown_);
    ShowSettings();
    if (variant_.reportsSavedSettings) ShowSuccessBox("保存完成！");
}
