#pragma once

#include <QPushButton>
#include <QToolButton>

#include <functional>

// A picture with its word. It never takes the focus from the field that the keys type into.
class TouchButton : public QToolButton {
public:
    TouchButton(const char *name, const QString &caption, const QString &icon,
                Qt::ToolButtonStyle shape = Qt::ToolButtonTextBesideIcon);

    void Show(const QString &caption, const QString &icon); // another command in its place
    TouchButton *MakeMain();                                // the one that ends the work in its window
    void SetMain(bool isMain);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override; // picture and word together in the middle

private:
    QSize ContentSize() const;

    void DrawIcon();

    QString icon_;
    bool isMain_ = false;
};

// A button that turns a page, with an arrow above its word. However fast the taps come, each of them counts.
enum class Arrow { None, First, Back, On, Last };
QPushButton *PageButton(const char *name, const QString &caption, std::function<void()> turn,
                        Arrow arrow = Arrow::None);
