#include "frontdesk/tools/tfabout.h"

#include "core/station_settings.h"
#include "core/tdm.h"
#include "ui/forms/shown_text.h"
#include "ui/program/program_start.h"
#include "ui/theme/theme.h"

#include <QDesktopServices>
#include <QUrl>

Tfabout::Tfabout(const Settings &system) : TFbaseform("软件信息")
{
    auto *picture = new QLabel;
    picture->setPixmap(ThemeIcon("program").pixmap(96));
    auto *lines = new QVBoxLayout;
    lines->setSpacing(8);
    lines->addWidget(new ShownText(Product::Name, "title"));
    lines->addWidget(new ShownText("软件版本：" + Product::Version));
    for (const auto &[caption, key] : {std::pair{"联系电话：", "phone"}, {"电子邮件：", "email"}})
        if (const QString value = system.Text("product", key).trimmed(); !value.isEmpty()) lines->addWidget(new ShownText(caption + value));
    lines->addStretch();
    auto *head = new QHBoxLayout;
    head->setSpacing(24);
    head->addWidget(picture, 0, Qt::AlignTop);
    head->addLayout(lines, 1);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    bar->addStretch();
    if (const QString website = SystemIni::website.In(system).trimmed(); !website.isEmpty())
        AddButton(bar, "产品网站", [website] { QDesktopServices::openUrl(QUrl::fromUserInput(website)); })->setToolTip(PlainTip(website));
    AddCancelButton(bar, "关闭(Esc)")->setFocus();

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(28, 24, 28, 20);
    page->setSpacing(18);
    page->addLayout(head);
    page->addLayout(bar);
    setMinimumWidth(440);
}

void ShowAbout() { Tfabout(DM().system).exec(); }
