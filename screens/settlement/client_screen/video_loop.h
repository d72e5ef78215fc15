#pragma once

#include "devices/film.h"
#include "screens/settlement/client_screen/picture_stage.h"

#include <QTimer>

// The videos of a folder. One that is broken isn't tried again.
class VideoLoop : public PictureStage {
public:
    explicit VideoLoop(const QString &folder);

private:
    void PlayNext();

    QTimer pause_;
    std::optional<Film> film_;
};
