/*
 * Shows a photo and remembers whether the operator has replaced it. A file, the camera and the
 * clearing command all end in Change, which displays the bytes and keeps them in changed_, while
 * ShowStored displays them and forgets an earlier change. Changed thus tells three cases apart: no
 * change, a cleared photo as an empty array, and a new JPEG.
 */
#include "screens/members/photo_box.h"

#include "core/error.h"
#include "screens/members/tf_picture.h"
#include "ui/forms/file_choice.h"
#include "ui/forms/popup_menu.h"

#include <QBuffer>
#include <QImageReader>
#include <QMouseEvent>

namespace {

constexpr QSize shownSize{170, 170};

QByteArray JpegOf(const QImage &picture)
{
    QBuffer jpeg;
    picture.save(&jpeg, "JPEG");
    return jpeg.data();
}

} // namespace

PhotoBox::PhotoBox() : QGroupBox("会员照片( 单击进行操作)"), picture_(new QLabel)
{
    setObjectName("Image1");
    setCursor(Qt::PointingHandCursor);
    picture_->setAlignment(Qt::AlignCenter);
    picture_->setMinimumSize(shownSize);
    picture_->setProperty("role", "caption");
    (new QVBoxLayout(this))->addWidget(picture_);
    OfferMenu(*this, [this](PopupMenu &menu) { FillMenu(menu); });
    ShowStored({});
}

void PhotoBox::ShowStored(const QByteArray &jpeg)
{
    changed_.reset();
    const QImage photo = QImage::fromData(jpeg);
    if (photo.isNull()) picture_->setText("没有照片");
    else
        picture_->setPixmap(QPixmap::fromImage(photo.scaled(shownSize, Qt::KeepAspectRatio, Qt::SmoothTransformation)));
}

void PhotoBox::Change(const QByteArray &jpeg)
{
    // ShowStored resets changed_, so the new value can only be set after it.
    ShowStored(jpeg);
    changed_ = jpeg;
}

void PhotoBox::Load(const QString &path)
{
    // The reader opens the file itself. A file that can't be opened gives a null picture and ends
    // in the same error as one that is no picture.
    QFile file(path);
    QImageReader reader(&file);
    const bool isJpeg = reader.format() == "jpeg";
    const QImage picture = reader.read();
    if (picture.isNull()) throw Error("该文件不是可以识别的图片！");
    // A JPEG is kept byte for byte, since encoding it again would cost quality. Decoding has moved
    // the file position, so it goes back to the start first; if that fails, the decoded picture is
    // encoded like the other formats.
    Change(isJpeg && file.seek(0) ? file.readAll() : JpegOf(picture));
}

void PhotoBox::FillMenu(PopupMenu &menu)
{
    menu.Add("从文件中选择", [this] {
        const QString path = ChooseFile("从文件中选择", "图片文件 (*.jpg *.jpeg *.bmp *.gif *.png *.ico)");
        if (!path.isEmpty()) Load(path);
    });
    menu.Add("从摄像头采集", [this] {
        if (const QImage photo = TF_Picture().Run(); !photo.isNull()) Change(JpegOf(photo));
    });
    menu.addSeparator();
    menu.Add("清空照片", [this] { Change({}); });
}

void PhotoBox::mousePressEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton)
        ShowPopupMenu(*this, event->globalPosition().toPoint(), [this](PopupMenu &menu) { FillMenu(menu); });
}
