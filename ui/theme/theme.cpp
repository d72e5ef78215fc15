#include "ui/theme/theme.h"

#include <QApplication>
#include <QFile>
#include <QFont>
#include <QLibraryInfo>
#include <QListView>
#include <QLocale>
#include <QProxyStyle>
#include <QTimer>
#include <QTranslator>

namespace {

class Fusion : public QProxyStyle {
public:
    Fusion() : QProxyStyle("Fusion") {}

    using QProxyStyle::polish;
    void polish(QWidget *widget) override
    {
        QProxyStyle::polish(widget);
        // A list that was filled before it got the sheet has placed its rows too close together.
        if (auto *list = qobject_cast<QListView *>(widget)) QTimer::singleShot(0, list, &QListView::doItemsLayout);
    }
};

} // namespace

void ApplyTheme(QApplication &application)
{
    QLocale::setDefault({QLocale::Chinese, QLocale::China});
    qputenv("LANGUAGE", "zh_CN");                // for the messages of the database library
    auto *texts = new QTranslator(&application); // of calendars, print previews and the like
    if (texts->load("qtbase_zh_CN", QLibraryInfo::path(QLibraryInfo::TranslationsPath))) application.installTranslator(texts);

    QIcon::setThemeSearchPaths({"/usr/share/icons"});
    QIcon::setThemeName("breeze");

    application.setWindowIcon(QIcon(ThemeIcon("program").pixmap(64)));

    QFont::insertSubstitutions("宋体", {"Noto Sans CJK SC"});
    QFont font("宋体");
    font.setPointSizeF(10.5);
    application.setFont(font);

    application.setStyle(new Fusion);
    QFile sheet(":/theme/theme.qss");
    if (!sheet.open(QFile::ReadOnly)) qFatal("the style sheet is missing");
    application.setStyleSheet(QString::fromUtf8(sheet.readAll()));
}

QIcon ThemeIcon(const QString &name)
{
    const QString drawing = ":/theme/icons/" + name + ".svg";
    return QFile::exists(drawing) ? QIcon(drawing) : QIcon::fromTheme(name);
}
