#pragma once

#include <QImage>
#include <QProcess>

#include <functional>

// The pictures of a film or a camera, read by ffmpeg as long as this lives. Nothing in them can take the program down.
class VideoFrames {
public:
    using OnFrame = std::function<void(const QImage &frame)>; // frames that nobody had time for are dropped
    using OnEnd = std::function<void(bool wentWell)>;         // false: missing or broken

    // `reading` are ffmpeg's arguments that name the source and bring its pictures to this size.
    VideoFrames(const QStringList &reading, QSize size, OnFrame onFrame, const OnEnd &onEnd);
    // From another program that writes such pictures, four bytes a pixel.
    VideoFrames(const QString &program, const QStringList &arguments, QSize size, OnFrame onFrame, const OnEnd &onEnd);
    ~VideoFrames();

private:
    QProcess source_;
};
