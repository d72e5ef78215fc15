/*
 * Has VideoFrames read the camera at 15 frames a second, each filling the wanted size, and reports
 * only a reading that ended badly.
 */
#include "devices/camera.h"

#include "core/settings.h"
#include "devices/device_setting.h"

#include <QDir>

namespace {

QStringList Reading(QSize size)
{
    const QString path = QDir(ProgramFolder()).absoluteFilePath(DeviceSetting("camera", "/dev/video0"));
    // Enlarged to cover the size, then cropped: 640x480 for 240x240 becomes 320x240, then loses 40
    // at each side.
    const QString fit =
        QString("scale=%1:%2:force_original_aspect_ratio=increase,crop=%1:%2").arg(size.width()).arg(size.height());
    return {"-i", path, "-vf", fit, "-r", "15"};
}

} // namespace

Camera::Camera(QSize size, OnFrame onFrame, const std::function<void()> &onMissing)
    : VideoFrames(Reading(size), size, std::move(onFrame), [onMissing](bool wentWell) {
          if (!wentWell) onMissing();
      })
{
}
