#pragma once

#include "devices/video_frames.h"
#include "screens/settlement/client_screen/picture_stage.h"

// A web page, as the program WebPage draws it. It stays empty when the file or that program is missing; the debug log
// says so.
class WebPage : public PictureStage {
public:
    WebPage(const QString &file, QSize screen);

private:
    std::optional<VideoFrames> pictures_;
};
