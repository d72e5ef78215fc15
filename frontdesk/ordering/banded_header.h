#pragma once

#include <QHeaderView>

// Headings over groups of columns, above the columns' own captions.
class BandedHeader : public QHeaderView {
public:
    struct Band {
        QString caption;
        int firstColumn, lastColumn;
    };
    BandedHeader(std::vector<Band> bands, QWidget *parent);

    QSize sizeHint() const override;

protected:
    void paintSection(QPainter *painter, const QRect &place, int column) const override;

private:
    std::vector<Band> bands_;
};
