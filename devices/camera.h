#pragma once

#include "devices/video_frames.h"

// The station's camera. special.ini [devices] camera may name another one, or a picture.
class Camera : public VideoFrames {
public:
    Camera(QSize size, OnFrame onFrame, const std::function<void()> &onMissing);
};
