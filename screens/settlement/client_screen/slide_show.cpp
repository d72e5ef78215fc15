/*
 * Shows the pictures of a folder in turn, driven by a timer. ShowNext gives the reading to
 * reader_, and the finished image is queued back to the widget's own thread, since widgets mustn't
 * be touched from another one. A picture that can't be read leaves the last one standing.
 */
#include "screens/settlement/client_screen/slide_show.h"

#include <QImageReader>
#include <QTimer>

namespace {

constexpr int longestSeconds = 24 * 60 * 60;

QImage ReadPicture(const QString &file, QSize screen)
{
    QImageReader reader(file);
    reader.setAutoTransform(true);
    reader.setScaledSize(reader.size().scaled(screen, Qt::KeepAspectRatio));
    return reader.read();
}

} // namespace

SlideShow::SlideShow(const QString &folder, int seconds, QSize screen)
    : PictureStage(folder, {"*.bmp", "*.jpg", "*.gif", "*.png"}), screen_(screen)
{
    if (!files_.isEmpty()) ShowNext();
    if (files_.size() < 2) return;
    auto *timer = new QTimer(this);
    connect(timer, &QTimer::timeout, this, [this] {
        // While a picture is still being read this tick is skipped, so that jobs don't pile up.
        if (reader_.WaitUntilIdle(0)) ShowNext();
    });
    // 0 seconds become 1, and more than a day becomes 86400.
    timer->start(std::chrono::seconds(std::clamp(seconds, 1, longestSeconds)));
}

void SlideShow::ShowNext()
{
    // NextFile runs here, in the capture, so the reading thread never touches the position in the
    // list.
    reader_.Do([this, file = NextFile()](std::stop_token) {
        const QImage picture = ReadPicture(file, screen_);
        if (!picture.isNull())
            QMetaObject::invokeMethod(
                this, [this, picture] { ShowPicture(picture); }, Qt::QueuedConnection);
    });
}
