/*
 * Has the program WebPage draw a page at the size of the screen and shows the frames as they
 * arrive.
 */
#include "screens/settlement/client_screen/web_page.h"

#include "core/debug_log.h"
#include "core/settings.h"

#include <QDir>

WebPage::WebPage(const QString &file, QSize screen)
{
    const QDir suite(ProgramFolder());
    // A relative path counts from the program's folder; an absolute one is taken as it is.
    const QFileInfo page(suite, file);
    if (!page.isFile()) {
        DebugLog("客户展示屏幕的网页文件不存在：" + file);
        return;
    }
    const QStringList arguments{page.absoluteFilePath(), QString::number(screen.width()),
                                QString::number(screen.height())};
    const auto onFrame = [this](const QImage &frame) { ShowPicture(frame); };
    const auto onEnd = [file](bool) { DebugLog("客户展示屏幕无法显示网页：" + file); };
    pictures_.emplace(suite.filePath("WebPage"), arguments, screen, onFrame, onEnd);
}
