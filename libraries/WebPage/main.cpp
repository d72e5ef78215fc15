// The browser of the guests' screen: WebPage FILE WIDTH HEIGHT writes a picture of the page whenever that changes,
// until its input is closed. It is a process of its own, so that neither its start nor a page nor a crash can disturb
// the till.

#include <QApplication>
#include <QSocketNotifier>
#include <QTimer>
#include <QWebEngineSettings>
#include <QWebEngineView>

#include <cstdio>
#include <unistd.h>

namespace {

constexpr int pauseBetweenPictures = 100; // milliseconds
constexpr int niceness = 10;              // the till comes first

// Nobody is there to answer a page's boxes.
class QuietPage : public QWebEnginePage {
public:
    using QWebEnginePage::QWebEnginePage;

protected:
    void javaScriptAlert(const QUrl &, const QString &) override {}
    bool javaScriptConfirm(const QUrl &, const QString &) override { return false; }
    bool javaScriptPrompt(const QUrl &, const QString &, const QString &, QString *) override { return false; }
};

void WorkUnseen()
{
    qunsetenv("DISPLAY");
    qunsetenv("QT_SCALE_FACTOR");
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    qputenv("QTWEBENGINE_CHROMIUM_FLAGS", "--disable-gpu");
    if (geteuid() == 0) qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1"); // as root it doesn't start otherwise
    if (nice(niceness) < 0) perror("nice");
}

void Load(QWebEngineView &view, const QString &file)
{
    view.setPage(new QuietPage(&view));
    view.settings()->setAttribute(QWebEngineSettings::ShowScrollBars, false);
    QObject::connect(&view, &QWebEngineView::loadFinished, &view, [&view] {
        view.page()->runJavaScript("Object.assign(document.body.style, {margin: '0px', border: 'none'})");
    });
    QObject::connect(&view, &QWebEngineView::renderProcessTerminated, &view, [] { QApplication::exit(EXIT_FAILURE); });
    view.load(QUrl::fromLocalFile(file));
}

} // namespace

int main(int argc, char **argv)
{
    WorkUnseen();
    QApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    const QSize size(arguments.value(2).toInt(), arguments.value(3).toInt());
    if (size.isEmpty()) return EXIT_FAILURE;

    QWebEngineView view;
    view.setFixedSize(size);
    Load(view, arguments[1]);
    view.show();

    QImage written;
    QTimer pictures;
    QObject::connect(&pictures, &QTimer::timeout, &view, [&] {
        const QImage picture = view.grab().toImage().scaled(size).convertToFormat(QImage::Format_RGB32);
        if (picture == written) return;
        fwrite(picture.constBits(), 1, size_t(picture.sizeInBytes()), stdout);
        fflush(stdout);
        written = picture;
    });
    pictures.start(pauseBetweenPictures);

    const QSocketNotifier input(STDIN_FILENO, QSocketNotifier::Read);
    QObject::connect(&input, &QSocketNotifier::activated, &application, &QApplication::quit);
    return application.exec();
}
