#include "devices/video_frames.h"

VideoFrames::VideoFrames(const QStringList &reading, QSize size, OnFrame onFrame, const OnEnd &onEnd)
{
    QObject::connect(&ffmpeg_, &QProcess::readyReadStandardOutput, &ffmpeg_, [this, size, onFrame = std::move(onFrame)] {
        const qsizetype bytes = qsizetype(sizeof(QRgb)) * size.width() * size.height();
        if (ffmpeg_.bytesAvailable() < bytes) return;
        QImage frame(size, QImage::Format_RGB32);
        while (ffmpeg_.bytesAvailable() >= bytes) ffmpeg_.read(reinterpret_cast<char *>(frame.bits()), bytes);
        onFrame(frame);
    });
    QObject::connect(&ffmpeg_, &QProcess::errorOccurred, &ffmpeg_, [onEnd](QProcess::ProcessError error) {
        if (error == QProcess::FailedToStart) onEnd(false);
    });
    QObject::connect(&ffmpeg_, &QProcess::finished, &ffmpeg_,
                     [onEnd](int code, QProcess::ExitStatus status) { onEnd(code == 0 && status == QProcess::NormalExit); });
    ffmpeg_.setStandardErrorFile(QProcess::nullDevice());
    ffmpeg_.start("ffmpeg", QStringList{"-v", "error", "-nostdin"} + reading + QStringList{"-pix_fmt", "bgra", "-f", "rawvideo", "-"});
}

VideoFrames::~VideoFrames()
{
    ffmpeg_.disconnect();
    ffmpeg_.kill();
    ffmpeg_.waitForFinished();
}
