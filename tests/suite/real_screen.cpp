/*
 * Runs a virtual X server with a window manager and works the windows on it with command-line
 * tools. The constructor brings up Xvfb and then openbox, and environment_ carries the display to
 * the tools. Looking for windows rests on the list that Windows gets from wmctrl, while Glance
 * reads the picture itself from the server's file.
 */
#include "tests/suite/real_screen.h"

#include "core/error.h"
#include "tests/support/eventually.h"

#include <QRegularExpression>

RealScreen::RealScreen()
{
    // With -displayfd the server picks a free display and writes its number to standard output
    // once it is ready, so one line serves as both signal and address. The -fbdir option puts the
    // picture into the file that Glance maps.
    server_.start("Xvfb", {"-displayfd", "1", "-noreset", "-nolisten", "tcp", "-fbdir", home_.path(), "-screen", "0",
                           "1366x768x24"});
    if (!Eventually([this] { return server_.canReadLine(); }))
        throw Error("Xvfb doesn't start: " + server_.readAllStandardError());
    // The line "3" becomes ":3".
    environment_.insert("DISPLAY", ':' + server_.readLine().trimmed());
    environment_.insert("QT_QPA_PLATFORM", "xcb");
    environment_.insert("LC_ALL", "C.UTF-8");
    for (const char *folder : {"XDG_CONFIG_HOME", "XDG_CACHE_HOME", "XDG_RUNTIME_DIR"})
        environment_.insert(folder, home_.path());

    manager_.setProcessEnvironment(environment_);
    // The echo is the sign that the manager is up. Without waiting for it, windows might be
    // activated before anything handles that.
    manager_.start("openbox", {"--sm-disable", "--startup", "echo ready"});
    if (!Eventually([this] { return manager_.canReadLine(); }))
        throw Error("openbox doesn't start: " + manager_.readAllStandardError());
}

RealScreen::~RealScreen()
{
    // The manager goes first, as it is a client of the server.
    for (QProcess *process : {&manager_, &server_}) {
        process->terminate();
        process->waitForFinished();
    }
}

RealScreen::Window RealScreen::WindowTitled(const QString &words)
{
    return WaitForWindow(words, [&](const Window &window) { return window.title.contains(words); });
}

// The same process and a title with the word for a notice tell the box from other programs' boxes.
RealScreen::Window RealScreen::BoxOver(const Window &window)
{
    return WaitForWindow("a box over " + window.title, [&](const Window &other) {
        return other.process == window.process && other.title.contains("提示");
    });
}

// Looks once and doesn't wait. The title must be equal, not just contain the words.
bool RealScreen::Shows(const QString &title)
{
    return std::ranges::any_of(Windows(), [&](const Window &window) { return window.title == title; });
}

QString RealScreen::TitleInFront() { return Run("xdotool", {"getactivewindow", "getwindowname"}).value_or(""); }

void RealScreen::Press(const Window &window, const QStringList &keys)
{
    // The --sync holds the keys back until the window is active, or they could go to another one.
    Run("xdotool", QStringList{"windowactivate", "--sync", window.id, "key"} + keys);
}

void RealScreen::Click(const Window &window, QPoint place)
{
    const QString x = QString::number(place.x()), y = QString::number(place.y());
    Run("xdotool", {"windowactivate", "--sync", window.id, "mousemove", "--window", window.id, x, y, "click", "1"});
}

void RealScreen::Close(const Window &window) { Run("wmctrl", {"-i", "-c", window.id}); }

QByteArray RealScreen::Glance()
{
    // A pixel takes 4 bytes. The 1366 by 768 pixels shrink to about 17,200 bytes, and as 61
    // doesn't divide 1366 the columns looked at shift from row to row.
    constexpr qint64 step = 4 * 61; // one colour of every 61st pixel
    // Mapped once and kept. Later calls read what the server has since drawn into the same file.
    if (!pixels_) {
        frame_.setFileName(home_.filePath("Xvfb_screen0"));
        if (!frame_.open(QFile::ReadOnly) || !(pixels_ = frame_.map(0, frame_.size())))
            throw Error(frame_.errorString());
    }
    QByteArray seen;
    for (qint64 place = 0, end = frame_.size(); place < end; place += step) seen += char(pixels_[place]);
    return seen;
}

std::vector<RealScreen::Window> RealScreen::Windows()
{
    static const QRegularExpression line(R"((0x\w+) +\S+ +(\d+) +\S+ (.*))"); // id, desktop, process, computer, title
    std::vector<Window> windows;
    // When wmctrl fails the list is empty, just as on a bare screen.
    for (const QRegularExpressionMatch &match : line.globalMatch(Run("wmctrl", {"-l", "-p"}).value_or("")))
        windows.push_back({match.captured(1), match.captured(2).toLongLong(), match.captured(3)});
    return windows;
}

RealScreen::Window RealScreen::WaitForWindow(const QString &what, const std::function<bool(const Window &)> &isWanted)
{
    std::optional<Window> found;
    QStringList titles;
    Eventually([&] {
        QTest::qWait(50); // each look is a process
        // Starts afresh with each look, so the error names the windows of the last one.
        titles.clear();
        for (const Window &window : Windows()) {
            titles << window.title;
            // The loop goes on after a match, so of several matching windows the last listed wins.
            if (isWanted(window)) found = window;
        }
        return found.has_value();
    });
    if (!found) throw Error("No window came: " + what + ". On the screen are:\n" + titles.join('\n'));
    return *found;
}

std::optional<QString> RealScreen::Run(const QString &tool, const QStringList &arguments)
{
    QProcess process;
    process.setProcessEnvironment(environment_);
    process.start(tool, arguments);
    // A tool that can't start, takes too long or exits with an error gives nothing, and the caller
    // decides whether that matters.
    if (!process.waitForFinished() || process.exitCode() != 0) return std::nullopt;
    return QString::fromUtf8(process.readAllStandardOutput());
}
