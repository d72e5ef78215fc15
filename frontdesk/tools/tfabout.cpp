/*
 * Shows a modal box with the program's picture, name and version, followed by those contact
 * details that the settings hold. ShowAbout builds it on the stack from the settings of the shared
 * data module, so each call reads them afresh.
 */
#include "frontdesk/tools/tfabout.h"

#include "core/station_settings.h"
#include "core/tdm.h"
#include "ui/forms/shown_text.h"
#include "ui/program/product_website.h"
#include "ui/program/program_start.h"
#include "ui/theme/theme.h"

Tfabout::Tfabout(const Settings &system) : TFbaseform("软件信息")
{
    auto *picture = new QLabel;
    picture->setPixmap(ThemeIcon("program").pixmap(96));
    auto *lines = new QVBoxLayout;
    lines->setSpacing(8);
    lines->addWidget(new ShownText(Product::Name, "title"));
    lines->addWidget(new ShownText("软件版本：" + Product::VersionAndBuild()));
    // Each value is trimmed before the test, so a phone number of nothing but spaces adds no line,
    // not even its caption.
    for (const auto &[caption, setting] : {std::pair{"联系电话：", SystemIni::phone}, {"电子邮件：", SystemIni::email}})
        if (const QString value = setting.In(system).trimmed(); !value.isEmpty())
            lines->addWidget(new ShownText(caption + value));
    lines->addStretch();
    auto *head = new QHBoxLayout;
    head->setSpacing(24);
    head->addWidget(picture, 0, Qt::AlignTop);
    head->addLayout(lines, 1);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    bar->addStretch();
    // With no website set, the bar holds the close button alone.
    if (!ProductWebsite().isEmpty())
        AddButton(bar, "产品网站", OpenProductWebsite)->setToolTip(PlainTip(ProductWebsite()));
    // Takes the focus from the website button, which would otherwise come first in the bar.
    AddCancelButton(bar, "关闭(Esc)")->setFocus();

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(28, 24, 28, 20);
    page->setSpacing(18);
    page->addLayout(head);
    page->addLayout(bar);
    setMinimumWidth(440);
}

void ShowAbout() { Tfabout(DM().system).exec(); }
