#pragma once

#include <QLayout>

// Things side by side like words in a text: what doesn't fit begins the next line.
class FlowLayout : public QLayout {
public:
    explicit FlowLayout(QWidget *parent);
    ~FlowLayout() override { qDeleteAll(items_); }

    void addItem(QLayoutItem *item) override { items_.append(item); }
    int count() const override { return int(items_.size()); }
    QLayoutItem *itemAt(int index) const override { return items_.value(index); }
    QLayoutItem *takeAt(int index) override { return index < count() ? items_.takeAt(index) : nullptr; }

    Qt::Orientations expandingDirections() const override { return {}; }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;
    QSize minimumSize() const override; // the largest thing alone
    QSize sizeHint() const override { return minimumSize(); }
    void setGeometry(const QRect &space) override;

private:
    std::vector<QRect> Places(int width) const;

    QList<QLayoutItem *> items_;
};
