#include "screens/settlement/client_screen/web_page.h"

#include "core/debug_log.h"
#include "screens/station/client_screen_settings.h"

#include <QDir>
#include <QLibrary>
#include <QWidget>

#include <unistd.h>

namespace {

QWidget *Missing(const QString &why)
{
    DebugLog("客户展示屏幕无法显示网页：" + why);
    return new QWidget;
}

} // namespace

void PrepareWebPage()
{
    const auto settings = ClientScreenSettings::Read(Settings("printer.ini"));
    if (!settings.isUsed || settings.content != ClientScreenSettings::Content::WebPage) return;
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    if (geteuid() == 0) qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1"); // as root it would end the program instead
}

QWidget *MakeWebPage(const QString &file)
{
    const QFileInfo page(QDir(ProgramFolder()), file);
    if (!page.isFile()) return Missing("文件不存在 " + file);
    if (!QCoreApplication::testAttribute(Qt::AA_ShareOpenGLContexts)) return Missing("请重新启动本软件");
    QLibrary browser(ProgramFolder() + "/WebPage.so");
    const auto make = reinterpret_cast<QWidget *(*)(const QString &)>(browser.resolve("MakeWebView"));
    return make ? make(page.absoluteFilePath()) : Missing(browser.errorString());
}
