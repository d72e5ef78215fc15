#pragma once

#include "core/money.h"

#include <QWidget>

namespace stockroom {

// Upright bars under a title, each with its label below and its value above, as far as there is room for them.
class BarChart : public QWidget {
public:
    struct Bar {
        QString label;
        Money value;
    };

    void Show(const QString &title, std::vector<Bar> bars);
    const QString &Title() const { return title_; }
    const std::vector<Bar> &Bars() const { return bars_; }

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void PaintBars(QPainter &painter, const QRectF &area) const;

    QString title_;
    std::vector<Bar> bars_;
};

} // namespace stockroom
