#pragma once

#include "devices/video_frames.h"

// Plays a video file once, at its own speed. Without a loudspeaker it is silent.
class Film {
public:
    Film(const QString &path, VideoFrames::OnFrame onFrame, const VideoFrames::OnEnd &onEnd);
    ~Film();

private:
    VideoFrames pictures_;
    QProcess sound_;
};
