#pragma once

#include "devices/camera.h"
#include "ui/forms/tfbaseform.h"

// Takes a photo with the station's camera.
class TF_Picture : public TFbaseform {
public:
    TF_Picture();

    QImage Run() { return exec() == Accepted ? frame_ : QImage(); } // null when it is cancelled, or there is no camera

private:
    void ShowFrame(const QImage &frame);

    QImage frame_;
    QLabel *preview_;
    Camera camera_;
};
