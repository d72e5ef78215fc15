#include "screens/station/client_screen_page.h"

#include "screens/station/client_screen_settings.h"
#include "screens/station/settings_fields.h"
#include "ui/forms/boxes.h"
#include "ui/forms/file_choice.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/plain_button.h"

#include <QFormLayout>
#include <QScreen>
#include <QStackedWidget>

namespace {

using Content = ClientScreenSettings::Content;

std::vector<Option> MonitorNames()
{
    QStringList names;
    for (const QScreen *monitor : ClientScreenSettings::Monitors())
        names << QString("显示器%1：分辨率%2×%3")
                     .arg(names.size() + 2)
                     .arg(monitor->size().width())
                     .arg(monitor->size().height());
    return NumberedOptions(names);
}

// Without a path the operator is asked, and has then been told enough.
std::optional<Refusal> UnlessConfirmed(TextEdit *path, const QString &question)
{
    if (!path->Value().isEmpty() || ShowConfirmBox(question) == BoxAnswer::Confirmed) return {};
    return Refusal{{}, path};
}

} // namespace

ClientScreenPage::ClientScreenPage(Settings &printer) : printer_(printer), panels_(new QStackedWidget)
{
    auto *choices = new QWidget;
    auto *rows = new QFormLayout(choices);
    rows->setVerticalSpacing(10);
    rows->addRow("选择要使用的显示屏：", monitor_ = new ChoiceEdit({}));
    rows->addRow("结账时信息显示方式：",
                 bill_ = new ChoiceEdit(NumberedOptions({"仅结账时显示消费信息。其它时间播放指定内容",
                                                         "屏幕一直显示宾客消费信息。同时播放指定内容",
                                                         "屏幕上不显示宾客消费信息,仅播放指定的内容"})));
    rows->addRow("播放类型：",
                 content_ = new ChoiceEdit(NumberedOptions({"屏幕上显示图片", "屏幕上显示网页", "屏幕上显示视频"})));
    rows->addRow(panels_);
    AddContentPanels();
    connect(content_, &QComboBox::currentIndexChanged, panels_, &QStackedWidget::setCurrentIndex);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 0);
    page->addWidget(isUsed_ = new TickEdit("启用多屏显示功能", true));
    page->addWidget(choices);
    page->addStretch();
    connect(isUsed_, &QCheckBox::toggled, choices, &QWidget::setEnabled);
}

void ClientScreenPage::AddContentPanels()
{
    const auto chooseFolder = [this](const QString &now) {
        return ChooseFolder("选择在屏幕上显示的图片的所在文件夹(图片格式支持BMP、jpg、png)", now);
    };
    QFormLayout *pictures = AddPanel("说明：在指定的屏幕上，软件会根据设置的切换时间显示指定文件夹下的所有文件。");
    pictureFolder_ = AddPath(pictures, "图片文件夹：", "显示在屏幕上的图片文件的存放位置！", chooseFolder);
    auto *interval = new QHBoxLayout;
    interval->addWidget(seconds_ = NarrowNumberEdit("_time"));
    interval->addWidget(new QLabel("秒钟，图片切换一次"), 1);
    pictures->addRow("每隔", interval);

    page_ = AddPath(AddPanel("说明：在指定的屏幕上，软件会显示出指定的网页文件页面。"), "网页文件：",
                    "指定显示在屏幕上的网页文件！", [this](const QString &now) {
                        return ChooseFile("指定要显示的网页文件", "网页文件 (*.html *.htm *.mht)", now);
                    });

    QFormLayout *videos = AddPanel("说明：在指定的屏幕上，软件会根据设置的播放方式显示指定文件夹下的所有视频文件。");
    videoFolder_ = AddPath(videos, "视频文件夹：", "显示在屏幕上的视频文件的存放位置！", [this](const QString &now) {
        return ChooseFolder("选择在屏幕上显示的视频的所在文件夹(视频格式支持AVI、WMV)", now);
    });
    videos->addRow("播放方式：", videoSize_ = new ChoiceEdit(
                                     NumberedOptions({"播放视频时,全屏幕显示幅面", "播放视频时,以视频原有幅面显示"})));
}

QFormLayout *ClientScreenPage::AddPanel(const QString &note)
{
    auto *panel = new QWidget;
    auto *rows = new QFormLayout(panel);
    rows->setContentsMargins(0, 10, 0, 0);
    rows->setVerticalSpacing(10);
    rows->addRow(Remark(note));
    panels_->addWidget(panel);
    return rows;
}

TextEdit *ClientScreenPage::AddPath(QFormLayout *panel, const QString &caption, const QString &hint,
                                    std::function<QString(const QString &)> choose)
{
    auto *path = new TextEdit;
    path->setReadOnly(true);
    auto *button = PlainButton("…", [=] {
        if (const QString chosen = choose(path->Value()); !chosen.isEmpty()) path->SetValue(chosen);
    });
    button->setToolTip(hint);
    auto *line = new QHBoxLayout;
    line->addWidget(path, 1);
    line->addWidget(button);
    panel->addRow(caption, line);
    return path;
}

void ClientScreenPage::Load()
{
    const auto stored = ClientScreenSettings::Read(printer_);
    isUsed_->setChecked(stored.isUsed);
    monitor_->SetOptions(MonitorNames());
    monitor_->SetValue(QString::number(stored.monitor));
    bill_->setCurrentIndex(int(stored.bill));
    content_->setCurrentIndex(int(stored.content));
    pictureFolder_->SetValue(stored.pictureFolder);
    seconds_->SetValue(stored.seconds);
    page_->SetValue(stored.page);
    videoFolder_->SetValue(stored.videoFolder);
    videoSize_->setCurrentIndex(stored.videoSize != 0);
}

ClientScreenSettings ClientScreenPage::Value() const
{
    return {.isUsed = isUsed_->Value(),
            .monitor = monitor_->currentIndex(),
            .content = Content(content_->currentIndex()),
            .bill = ClientScreenSettings::Bill(bill_->currentIndex()),
            .pictureFolder = pictureFolder_->Value(),
            .seconds = seconds_->Value(),
            .page = page_->Value(),
            .videoFolder = videoFolder_->Value(),
            .videoSize = videoSize_->currentIndex()};
}

std::optional<Refusal> ClientScreenPage::WhyNot() const
{
    const ClientScreenSettings chosen = Value();
    if (!chosen.isUsed) return {};
    if (chosen.monitor < 0) return Refusal{"请先选择指定的显示屏幕！", monitor_};
    if (chosen.content == Content::WebPage) return UnlessConfirmed(page_, "确定不指定网页文件的存放位置吗?");
    if (chosen.content == Content::Videos) return UnlessConfirmed(videoFolder_, "确定不指定存放视频的文件夹位置吗?");
    if (const auto refusal = UnlessConfirmed(pictureFolder_, "确定不指定存放图片的文件夹位置吗?")) return refusal;
    if (!HoldsNumber(seconds_)) return Refusal{"图片切换的间隔时间设置不正确！", seconds_};
    return {};
}

void ClientScreenPage::Save() { Value().Write(printer_); }
