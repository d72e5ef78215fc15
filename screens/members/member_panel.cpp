/*
 * Builds a group box with a fixed set of captioned values, a line on the age of the balance and a
 * photo. The constructor creates one label for each entry of the table of facts and keeps them in
 * table order. ShowMember writes through these labels, pairing label and entry by index, so both
 * depend on the same table.
 */
#include "screens/members/member_panel.h"

#include "rules/chain/balance_age.h"
#include "ui/forms/facts_panel.h"
#include "ui/touch/touch_screen.h"

#include <QGridLayout>

namespace {

constexpr QSize photoSize{120, 150};

struct Fact {
    const char *caption, *column;
    bool isAmount = false;
};
const Fact facts[] = {
    {"会员卡号：", "m_kh"},         {"会员名称：", "m_mc"},         {"会员类型：", "hyjb_mc"},
    {"会员性别：", "m_xb"},         {"会员状态：", "hyztmc"},       {"会员积分：", "m_jf", true},
    {"卡内余额：", "m_knje", true}, {"累计消费：", "m_xfje", true}, {"加入日期：", "m_jrrq"},
};

} // namespace

MemberPanel::MemberPanel() : QGroupBox("会员信息")
{
    auto *sides = new QHBoxLayout(this);
    sides->setSpacing(14);
    auto *rows = new FactsPanel(1);
    rows->setMinimumWidth(200);
    rows->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Minimum); // a long name leaves the list beside it its room
    for (const Fact &fact : facts) facts_.push_back(rows->Add({fact.caption}));
    // The row is found by its caption, so this text has to match the one in the table.
    rows->LetWrap("会员名称：");
    auto *texts = new QVBoxLayout;
    texts->addWidget(rows);
    texts->addWidget(age_ = new ShownText({}, "alarm"));
    texts->addStretch();
    sides->addLayout(texts);
    sides->addWidget(photo_ = new QLabel, 0, Qt::AlignTop);
    photo_->setFixedSize(photoSize);
    if (!IsTouchScreen()) setMinimumWidth(minimumSizeHint().width()); // the list beside it stays when a photo comes
}

void MemberPanel::ShowMember(const std::optional<Row> &member, const QByteArray &photo)
{
    for (size_t i = 0; i < facts_.size(); ++i) {
        const Fact &fact = facts[i];
        if (member)
            facts_[i]->setText(fact.isAmount ? member->Amount(fact.column).Shortest() : member->Trimmed(fact.column));
        else facts_[i]->setText({});
    }
    // Without a member the age is empty too, so nothing of the last member stays on show.
    const QString age = member ? BalanceAge(member->Text("exchanged")) : QString();
    age_->setText(age.isEmpty() ? "" : "余额" + age);
    // Empty bytes or ones that can't be decoded give a null picture, which clears the label and
    // hides it below. A picture of 600 by 600 is scaled to 120 by 120, as the narrower side of the
    // space decides.
    const QPixmap picture = QPixmap::fromImage(QImage::fromData(photo));
    photo_->setPixmap(picture.isNull() ? picture
                                       : picture.scaled(photoSize, Qt::KeepAspectRatio, Qt::SmoothTransformation));
    photo_->setHidden(picture.isNull()); // the name needs the room
}
