#pragma once

#include <QFile>
#include <QPoint>
#include <QProcess>
#include <QTemporaryDir>

#include <functional>
#include <optional>

// An X server with a window manager that nobody sees, and the hands of somebody who sits before it.
class RealScreen {
public:
    struct Window {
        QString id;
        qint64 process;
        QString title;
    };

    RealScreen();
    ~RealScreen();

    QProcessEnvironment Environment() const { return environment_; } // for a program that is to show itself here

    // These wait for the window, and throw when it doesn't come.
    Window WindowTitled(const QString &words);
    Window BoxOver(const Window &window);
    bool Shows(const QString &title); // now
    QString TitleInFront();

    void Press(const Window &window, const QStringList &keys);
    void Click(const Window &window, QPoint place);
    void Close(const Window &window); // by its cross

    QByteArray Glance(); // a sample of its pixels, quick to take

private:
    std::vector<Window> Windows();
    Window WaitForWindow(const QString &what, const std::function<bool(const Window &)> &isWanted);
    std::optional<QString> Run(const QString &tool, const QStringList &arguments); // its output, unless it fails

    QTemporaryDir home_; // nothing of the user's own desktop is read or changed
    QFile frame_;        // the server paints into it
    const uchar *pixels_ = nullptr;
    QProcess server_, manager_;
    QProcessEnvironment environment_ = QProcessEnvironment::systemEnvironment();
};
