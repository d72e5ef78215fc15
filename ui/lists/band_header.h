#pragma once

#include "ui/theme/caption_header.h"

class GridModel;

// Captions of columns, and above them the bands that belong together.
class BandHeader : public CaptionHeader {
public:
    explicit BandHeader(const GridModel &model);

protected:
    QSize sizeHint() const override;
    void paintSection(QPainter *painter, const QRect &place, int section) const override;
    void paintEvent(QPaintEvent *event) override;

private:
    const GridModel &model_;
};
