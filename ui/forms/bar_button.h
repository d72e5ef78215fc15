#pragma once

#include <QBoxLayout>
#include <QToolButton>

#include <functional>

// One of the big buttons at the top of a main window: a picture above its caption. It never takes the focus.
QToolButton *AddBarButton(QBoxLayout *bar, const QString &caption, const QString &icon, std::function<void()> action);
