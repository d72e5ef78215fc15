#pragma once

#include <QImage>
#include <QProcess>

#include <functional>

// The station's camera, read by ffmpeg as long as this lives. special.ini [devices] camera may name another one, or a picture.
class Camera {
public:
    Camera(QSize size, std::function<void(const QImage &frame)> onFrame, std::function<void()> onMissing);
    ~Camera();

private:
    QProcess ffmpeg_;
};
