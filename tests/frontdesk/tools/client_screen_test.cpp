/*
 * Checks the window that shows guests pictures, videos or a web page on a second monitor, with
 * their bill during a settlement, and the form that sets it up. The monitor is simulated and can
 * be plugged in and out in mid-test. Settings are written to dm.printer before the window opens,
 * and pictures, videos and pages are told apart by the colour of one pixel.
 */
#include "screens/settlement/client_screen/tfclient_screen.h"
#include "screens/station/client_screen_settings.h"
#include "screens/station/tfprint_setup.h"
#include "tests/frontdesk/settlement/settlement_screen_test.h"
#include "tests/support/eventually.h"
#include "ui/lists/grid.h"

#include <QProcess>
#include <qpa/qplatformscreen.h>
#include <qpa/qwindowsysteminterface.h>

#include <csignal>

namespace {

using Content = ClientScreenSettings::Content;

// Built on Qt's platform interface, so the application takes it for a real monitor, covering x
// from 1366 to 2731.
struct Monitor : QPlatformScreen {
    static constexpr QRect place{1366, 0, 1366, 768};
    QRect geometry() const override { return place; }
    int depth() const override { return 32; }
    QImage::Format format() const override { return QImage::Format_RGB32; }
};

class ClientScreenTest : public SettlementScreenTest {
protected:
    ClientScreenTest() { PlugIn(); }
    ~ClientScreenTest() override { Unplug(); }

    // Qt owns the screen once it is added and deletes it on removal.
    void PlugIn() { QWindowSystemInterface::handleScreenAdded(monitor_ = new Monitor); }
    void Unplug()
    {
        // exchange clears the pointer, so the destructor may call this again after a test has
        // unplugged the monitor itself.
        if (monitor_) QWindowSystemInterface::handleScreenRemoved(std::exchange(monitor_, nullptr));
    }
    void Paint(const QString &name, Qt::GlobalColor colour)
    {
        QImage picture(160, 90, QImage::Format_RGB32);
        picture.fill(colour);
        picture.save(folder.filePath(name));
    }
    void Write(const QString &name, const QByteArray &content)
    {
        QFile file(folder.filePath(name));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(content);
    }
    // A copy of the settings file exists and can be read, but is no picture or video.
    void Spoil(const QString &name) { QFile::copy(folder.filePath("system.ini"), folder.filePath(name)); }
    static bool Shows(QColor wanted)
    {
        return Eventually([=] {
            // The tolerance of 30, summed over the channels, allows for video compression: a red
            // of 250, 5, 5 differs from pure red by 15, while blue differs by 510.
            const QColor seen = TFclient_screen::Shown()->grab({300, 380, 1, 1}).toImage().pixelColor(0, 0);
            return std::abs(seen.red() - wanted.red()) + std::abs(seen.green() - wanted.green()) +
                       std::abs(seen.blue() - wanted.blue()) <
                   30;
        });
    }
    static QWidget &Bill() { return *TFclient_screen::Shown()->findChild<QWidget *>("Panel2"); }

private:
    Monitor *monitor_ = nullptr;
};

} // namespace

TEST_F(ClientScreenTest, ItOpensOnlyOnAMonitorThatIsChosenAndThere)
{
    Main();
    // Number 0 is the added monitor, not the main one, and 1 isn't plugged in. The order matters:
    // the third case has to close the window that the second opened, and the last opens it again.
    for (const auto &[isUsed, monitor, opens] :
         {std::tuple{true, -1, false}, {true, 0, true}, {true, 1, false}, {false, 0, false}, {true, 0, true}}) {
        ClientScreenSettings{.isUsed = isUsed, .monitor = monitor, .pictureFolder = "/nowhere"}.Write(dm.printer);
        ShowClientScreen(ClientScreenMode::Start);
        ASSERT_EQ(TFclient_screen::Shown() != nullptr, opens) << isUsed << monitor;
    }
    EXPECT_EQ(TFclient_screen::Shown()->geometry(), Monitor::place);

    Seat("A1");
    Order("A1", "红烧肉", 1);
    Settle("A1", [&](tfsettlement &screen) {
        Unplug();
        EXPECT_FALSE(TFclient_screen::Shown());
        Keys(screen, "100");
        PlugIn();
        screen.reject();
    });
    EXPECT_TRUE(TFclient_screen::Shown());
}

TEST_F(ClientScreenTest, GuestsSeeTheirBillBesideThePictures)
{
    Paint("b.png", Qt::red);
    Paint("z.BMP", Qt::blue);
    // By name it comes between the two good pictures, so the show has to get past it.
    Spoil("broken.jpg");
    ClientScreenSettings{.isUsed = true, .monitor = 0, .pictureFolder = folder.path(), .seconds = 1}.Write(dm.printer);
    Main();
    ASSERT_TRUE(TFclient_screen::Shown());
    EXPECT_FALSE(Bill().isVisible());
    // Each call waits for its colour before the next begins, and the second blue shows that the
    // round starts again.
    EXPECT_TRUE(Shows(Qt::blue) && Shows(Qt::red) && Shows(Qt::blue));

    Seat("A1");
    Order("A1", "红烧肉", 2);
    // 2 at 40 make 80, and 100 paid leaves 20 in change, the three amounts expected below.
    dm.db.Execute("update c_bkkdmx set bkkdmx_cpdj = 40, bkkdmx_cpdzdj = 40, bkkdmx_cpzje = 80");
    Settle("A1", [](tfsettlement &screen) {
        Keys(screen, "100");
        ASSERT_TRUE(Bill().isVisible());
        QStringList amounts;
        for (const QLabel *label : Bill().findChildren<QLabel *>())
            if (QStringList{"amount", "figure"}.contains(label->property("role").toString())) amounts << label->text();
        EXPECT_EQ(amounts, (QStringList{"80.00", "100.00", "20.00"}));
        EXPECT_EQ(static_cast<Grid *>(Bill().findChild<QWidget *>("cxGrid4"))->GetRows().size(), 1u);
        SavePicture(*TFclient_screen::Shown(), "client-screen");
        screen.reject();
    });
    EXPECT_FALSE(Bill().isVisible());
}

TEST_F(ClientScreenTest, VideosFollowEachOtherPastABrokenOne)
{
    // Two clips of 0.3 seconds in plain colours, made by ffmpeg, which has to be installed.
    for (const auto &[colour, name] : {std::pair{"blue", "b.avi"}, {"red", "a.wmv"}})
        ASSERT_EQ(QProcess::execute("ffmpeg", {"-v", "error", "-f", "lavfi", "-i",
                                               QString("color=%1:d=0.3").arg(colour), folder.filePath(name)}),
                  0);
    Spoil("a.avi");
    ClientScreenSettings{.isUsed = true, .monitor = 0, .content = Content::Videos, .videoFolder = folder.path()}.Write(
        dm.printer);
    Main();
    EXPECT_TRUE(Shows(Qt::blue) && Shows(Qt::red) && Shows(Qt::blue));
}

TEST_F(ClientScreenTest, AWebPageLivesInABrowserThatMayDie)
{
    const QByteArray browser = QFile::encodeName(QCoreApplication::applicationDirPath() + "/../suite/WebPage");
    // The script notes its process number and then becomes the browser: exec keeps the number, so
    // WebPage.pid names the browser itself.
    Write("WebPage", "#!/bin/sh\necho $$ > \"$0.pid\"\nexec '" + browser + "' \"$@\"");
    QFile::setPermissions(folder.filePath("WebPage"), QFile::ReadOwner | QFile::ExeOwner);
    // An alert stops the page's script until it is answered, so the changing colours appear only
    // if the browser doesn't wait for a click.
    Write("广告 1.html", "<body><script>alert('nobody answers'); let n = 0;"
                         "setInterval(() => document.body.style.background = n++ % 2 ? 'blue' : 'red', 700)</script>");
    ClientScreenSettings{.isUsed = true, .monitor = 0, .content = Content::WebPage, .page = "广告 1.html"}.Write(
        dm.printer);
    Main();
    ASSERT_TRUE(Shows(Qt::blue) && Shows(Qt::red));

    QFile pid(folder.filePath("WebPage.pid"));
    ASSERT_TRUE(pid.open(QFile::ReadOnly));
    // SIGKILL can't be caught, so the browser ends without notice, and the bill must still come
    // up.
    ASSERT_EQ(kill(std::stoi(pid.readAll().toStdString()), SIGKILL), 0);
    Seat("A1");
    Order("A1", "红烧肉", 1);
    Settle("A1", [](tfsettlement &screen) {
        EXPECT_TRUE(Bill().isVisible());
        screen.reject();
    });
}

TEST_F(ClientScreenTest, TheSettingsKeepItsValuesAndShowItsPageOnlyToMendThem)
{
    const ClientScreenSettings stored{
        .isUsed = true, .monitor = 0, .content = Content::WebPage, .seconds = 9, .page = "/srv/广告.html"};
    stored.Write(dm.printer);
    WhenShown<tfprint_setup>([](tfprint_setup &form) { Press(form, Qt::Key_F5); });
    EXPECT_EQ(tfprint_setup(dm).exec(), QDialog::Accepted);

    Unplug();
    WhenShown<tfprint_setup>([](tfprint_setup &form) {
        // Without the monitor the stored choice 0 names nothing, so F5 leaves the form open until
        // the display is switched off.
        ExpectBox("请先选择指定的显示屏幕！");
        Press(form, Qt::Key_F5);
        SavePicture(form, "settings-second-screen");
        Click(form, "启用多屏显示功能");
        Click(form, "保存(F5)");
    });
    tfprint_setup(dm).exec();
    const auto now = ClientScreenSettings::Read(dm.printer);
    EXPECT_FALSE(now.isUsed);
    // isUsed is left out, being the one value that was meant to change.
    EXPECT_EQ(std::tie(now.monitor, now.content, now.seconds, now.page),
              std::tie(stored.monitor, stored.content, stored.seconds, stored.page));
}
