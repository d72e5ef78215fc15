#include "devices/camera.h"

#include "core/settings.h"

#include <QDir>

Camera::Camera(QSize size, std::function<void(const QImage &frame)> onFrame, std::function<void()> onMissing)
{
    QObject::connect(&ffmpeg_, &QProcess::readyReadStandardOutput, &ffmpeg_, [this, size, onFrame = std::move(onFrame)] {
        QImage frame(size, QImage::Format_RGB32);
        if (ffmpeg_.bytesAvailable() < frame.sizeInBytes()) return;
        while (ffmpeg_.bytesAvailable() >= frame.sizeInBytes()) ffmpeg_.read(reinterpret_cast<char *>(frame.bits()), frame.sizeInBytes());
        onFrame(frame);
    });
    QObject::connect(&ffmpeg_, &QProcess::errorOccurred, &ffmpeg_, onMissing);
    QObject::connect(&ffmpeg_, &QProcess::finished, &ffmpeg_, [onMissing](int code) {
        if (code != 0) onMissing();
    });

    const QString path = QDir(ProgramFolder()).absoluteFilePath(Settings("special.ini").Text("devices", "camera", "/dev/video0").trimmed());
    const QString fit = QString("scale=%1:%2:force_original_aspect_ratio=increase,crop=%1:%2").arg(size.width()).arg(size.height());
    ffmpeg_.setStandardErrorFile(QProcess::nullDevice());
    ffmpeg_.start("ffmpeg", {"-v", "error", "-nostdin", "-i", path, "-vf", fit, "-r", "15", "-pix_fmt", "bgra", "-f", "rawvideo", "-"});
}

Camera::~Camera()
{
    ffmpeg_.disconnect();
    ffmpeg_.kill();
    ffmpeg_.waitForFinished();
}
