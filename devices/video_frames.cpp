#include "devices/video_frames.h"

VideoFrames::VideoFrames(const QStringList &reading, QSize size, OnFrame onFrame, const OnEnd &onEnd)
    : VideoFrames("ffmpeg",
                  QStringList{"-v", "error", "-nostdin"} + reading +
                      QStringList{"-pix_fmt", "bgra", "-f", "rawvideo", "-"},
                  size, std::move(onFrame), onEnd)
{
}

VideoFrames::VideoFrames(const QString &program, const QStringList &arguments, QSize size, OnFrame onFrame,
                         const OnEnd &onEnd)
{
    QObject::connect(&source_, &QProcess::readyReadStandardOutput, &source_,
                     [this, size, onFrame = std::move(onFrame)] {
                         const qsizetype bytes = qsizetype(sizeof(QRgb)) * size.width() * size.height();
                         if (source_.bytesAvailable() < bytes) return;
                         QImage frame(size, QImage::Format_RGB32);
                         while (source_.bytesAvailable() >= bytes)
                             source_.read(reinterpret_cast<char *>(frame.bits()), bytes);
                         onFrame(frame);
                     });
    QObject::connect(&source_, &QProcess::errorOccurred, &source_, [onEnd](QProcess::ProcessError error) {
        if (error == QProcess::FailedToStart) onEnd(false);
    });
    QObject::connect(&source_, &QProcess::finished, &source_, [onEnd](int code, QProcess::ExitStatus status) {
        onEnd(code == 0 && status == QProcess::NormalExit);
    });
    source_.setStandardErrorFile(QProcess::nullDevice());
    source_.start(program, arguments);
}

VideoFrames::~VideoFrames()
{
    source_.disconnect();
    source_.kill();
    source_.waitForFinished();
}
