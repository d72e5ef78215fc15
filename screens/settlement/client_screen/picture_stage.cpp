/*
 * Collects the files of a folder and paints one image at a time, centred on a filled ground.
 * Derived classes take the names from NextFile and hand in the images through ShowPicture. Without
 * a folder the list stays empty.
 */
#include "screens/settlement/client_screen/picture_stage.h"

#include "core/settings.h"
#include "ui/theme/palette.h"

#include <QDir>
#include <QPainter>

PictureStage::PictureStage(const QString &folder, const QStringList &patterns)
{
    // paintEvent fills the whole widget, so Qt needn't clear it first.
    setAttribute(Qt::WA_OpaquePaintEvent);
    if (folder.isEmpty()) return;
    const QDir place(QDir(ProgramFolder()).absoluteFilePath(folder));
    for (const QString &pattern : patterns)
        for (const QString &name : place.entryList({pattern}, QDir::Files, QDir::Name)) files_ << place.filePath(name);
}

// Three files give the places 0, 1, 2, 0. With none this would divide by zero, so the callers make
// sure that there is one.
QString PictureStage::NextFile() { return files_[next_++ % files_.size()]; }

void PictureStage::ShowPicture(const QImage &picture)
{
    picture_ = picture;
    update();
}

void PictureStage::paintEvent(QPaintEvent *)
{
    QPainter painter(this);
    painter.fillRect(rect(), Colour::TextBlack);
    // A picture of 400 x 300 on a widget of 800 x 800 grows to 800 x 600, with 100 free above and
    // below.
    QRect place({}, picture_.size().scaled(size(), Qt::KeepAspectRatio));
    place.moveCenter(rect().center());
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(place, picture_);
}
