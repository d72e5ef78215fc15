#pragma once

#include "core/worker.h"
#include "screens/settlement/client_screen/picture_stage.h"

// The pictures of a folder. A large one takes long to read, so a thread does that; one that can't be read is passed
// over.
class SlideShow : public PictureStage {
public:
    SlideShow(const QString &folder, int seconds, QSize screen);

private:
    void ShowNext();

    const QSize screen_;
    Worker reader_;
};
