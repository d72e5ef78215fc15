#pragma once

#include "core/tdm.h"
#include "ui/forms/shown_text.h"

#include <QApplication>
#include <QWindow>

// Who works here, for a status bar. Somebody else may log in while the window stands open.
class OperatorText : public ShownText {
public:
    OperatorText()
    {
        const auto show = [this] { setText("当前操作员：" + DM().login.OperatorName); };
        connect(qApp, &QApplication::focusWindowChanged, this, show);
        show();
    }
};
