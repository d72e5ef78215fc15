#pragma once

#include <QGroupBox>

class PopupMenu;

// A member's photo. A click offers to take another one, or none.
class PhotoBox : public QGroupBox {
public:
    PhotoBox();

    void ShowStored(const QByteArray &jpeg);
    // JPEG, or empty; nothing while the operator has left it alone.
    std::optional<QByteArray> Changed() const { return changed_; }
    void Load(const QString &path);

protected:
    void mousePressEvent(QMouseEvent *event) override;

private:
    void FillMenu(PopupMenu &menu);
    void Change(const QByteArray &jpeg);

    QLabel *picture_;
    std::optional<QByteArray> changed_;
};
