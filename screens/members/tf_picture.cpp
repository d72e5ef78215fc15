#include "screens/members/tf_picture.h"

namespace {

constexpr QSize photoSize{480, 360};

} // namespace

TF_Picture::TF_Picture()
    : TFbaseform("照片采集"), preview_(new QLabel("正在打开摄像头…")),
      camera_(photoSize, std::bind_front(&TF_Picture::ShowFrame, this), [this] { preview_->setText("没有找到摄像头"); })
{
    preview_->setObjectName("Panel1");
    preview_->setProperty("role", "caption");
    preview_->setFrameShape(QFrame::StyledPanel);
    preview_->setAlignment(Qt::AlignCenter);
    preview_->setFixedSize(photoSize);
    auto *buttons = new QHBoxLayout;
    buttons->addStretch();
    AddMainButton(buttons, "拍照", [this] { accept(); });
    AddCancelButton(buttons, "退出");

    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(24, 24, 24, 20);
    all->setSpacing(14);
    all->addWidget(preview_);
    all->addLayout(buttons);
}

void TF_Picture::ShowFrame(const QImage &frame)
{
    frame_ = frame;
    preview_->setPixmap(QPixmap::fromImage(frame));
}
