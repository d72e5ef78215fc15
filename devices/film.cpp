/*
 * Reads the same file twice, side by side: once for the pictures, which go to the callbacks, and
 * once in an ffmpeg process for the sound.
 */
#include "devices/film.h"

#include <QFileInfo>

namespace {

constexpr QSize frameSize(1024, 576); // larger ones would keep the till busy

QStringList Reading(const QString &path)
{
    // The picture keeps its proportions and is padded to the full frame: 640x480 becomes 768x576
    // with 128 columns on either side.
    const QString fit = QString("scale=%1:%2:force_original_aspect_ratio=decrease,pad=%1:%2:-1:-1")
                            .arg(frameSize.width())
                            .arg(frameSize.height());
    return {"-re", "-i", QFileInfo(path).absoluteFilePath(), "-vf", fit, "-fpsmax", "30"};
}

} // namespace

Film::Film(const QString &path, VideoFrames::OnFrame onFrame, const VideoFrames::OnEnd &onEnd)
    : pictures_(Reading(path), frameSize, std::move(onFrame), onEnd)
{
    sound_.setStandardErrorFile(QProcess::nullDevice());
    sound_.start("ffmpeg",
                 {"-v", "error", "-nostdin", "-i", QFileInfo(path).absoluteFilePath(), "-vn", "-f", "alsa", "default"});
}

Film::~Film()
{
    sound_.kill();
    sound_.waitForFinished();
}
