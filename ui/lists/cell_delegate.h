#pragma once

#include <QStyledItemDelegate>

class GridModel;

// Paints the cells of a Grid, and makes the field in which one is typed over.
class CellDelegate : public QStyledItemDelegate {
public:
    CellDelegate(const GridModel &model, QAbstractItemView &view);

    static std::optional<QString> TypedIn(const QWidget &editor); // nothing while it holds what it began with

    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &option, const QModelIndex &cell) const override;
    void setEditorData(QWidget *, const QModelIndex &) const override {} // it is made with its value
    void updateEditorGeometry(QWidget *editor, const QStyleOptionViewItem &option,
                              const QModelIndex &cell) const override;
    void paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &cell) const override;
    bool helpEvent(QHelpEvent *event, QAbstractItemView *view, const QStyleOptionViewItem &option,
                   const QModelIndex &cell) override;

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &cell) const override;
    bool eventFilter(QObject *editor, QEvent *event) override;

private:
    QWidget *MakeEditor(const QModelIndex &cell) const;
    void Finish(QWidget *editor);

    const GridModel &model_;
    const QAbstractItemView &view_;
};
