/*
 * Plays the videos of a folder in turn, with a second's pause before each. The timer calls
 * PlayNext, which opens a film, and the end of the film starts the timer again. A video that
 * couldn't be played leaves the list.
 */
#include "screens/settlement/client_screen/video_loop.h"

#include "core/debug_log.h"

namespace {

constexpr int pauseBetweenVideos = 1000;

} // namespace

VideoLoop::VideoLoop(const QString &folder) : PictureStage(folder, {"*.avi", "*.wmv"})
{
    pause_.setSingleShot(true);
    connect(&pause_, &QTimer::timeout, this, [this] { PlayNext(); });
    pause_.start(pauseBetweenVideos); // the till comes first
}

void VideoLoop::PlayNext()
{
    // The old film is destroyed here and not in onEnd, because onEnd is called on behalf of that
    // same film.
    film_.reset();
    if (files_.isEmpty()) return;
    const QString file = NextFile();
    const auto onEnd = [this, file](bool wasPlayable) {
        pause_.start();
        if (wasPlayable) return;
        DebugLog("视频无法播放：" + file);
        // Once the last file is gone, PlayNext returns without a new film and the loop ends.
        files_.removeAll(file);
    };
    film_.emplace(
        file, [this](const QImage &frame) { ShowPicture(frame); }, onEnd);
}
