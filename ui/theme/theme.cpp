#include "ui/theme/theme.h"

#include <QApplication>
#include <QFile>
#include <QFont>
#include <QLibraryInfo>
#include <QStyleFactory>
#include <QTranslator>

void ApplyTheme(QApplication &application)
{
    QIcon::setThemeSearchPaths({"/usr/share/icons"});
    QIcon::setThemeName("breeze");

    QFont::insertSubstitutions("宋体", {"Noto Sans CJK SC"});
    QFont font("宋体");
    font.setPointSizeF(10.5);
    application.setFont(font);

    static QTranslator qtWords; // of its own windows: file dialogs, print preview
    if (qtWords.load("qtbase_zh_CN", QLibraryInfo::path(QLibraryInfo::TranslationsPath))) application.installTranslator(&qtWords);

    application.setStyle(QStyleFactory::create("Fusion"));
    QFile sheet(":/theme/theme.qss");
    if (!sheet.open(QFile::ReadOnly)) qFatal("the style sheet is missing");
    application.setStyleSheet(QString::fromUtf8(sheet.readAll()));
}

QIcon ThemeIcon(const QString &name)
{
    const QString drawing = ":/theme/icons/" + name + ".svg";
    return QFile::exists(drawing) ? QIcon(drawing) : QIcon::fromTheme(name);
}
