// The browser of the guests' screen. It is large, so only a front desk that shows a web page loads it.

#include <QWebEngineSettings>
#include <QWebEngineView>

namespace {

// Nobody is there to answer a page's boxes, and they would stop the till.
class QuietPage : public QWebEnginePage {
public:
    using QWebEnginePage::QWebEnginePage;

protected:
    void javaScriptAlert(const QUrl &, const QString &) override {}
    bool javaScriptConfirm(const QUrl &, const QString &) override { return false; }
    bool javaScriptPrompt(const QUrl &, const QString &, const QString &, QString *) override { return false; }
};

} // namespace

extern "C" QWidget *MakeWebView(const QString &file)
{
    auto *view = new QWebEngineView;
    view->setPage(new QuietPage(view));
    view->setContextMenuPolicy(Qt::NoContextMenu);
    view->settings()->setAttribute(QWebEngineSettings::ShowScrollBars, false);
    view->settings()->setAttribute(QWebEngineSettings::FocusOnNavigationEnabled, false);
    QObject::connect(view, &QWebEngineView::loadFinished, view,
                     [view] { view->page()->runJavaScript("Object.assign(document.body.style, {margin: '0px', border: 'none'})"); });
    view->load(QUrl::fromLocalFile(file));
    return view;
}
