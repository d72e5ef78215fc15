#pragma once

#include <QLabel>

// The label for whatever comes from data: "<" and "&" stand for themselves, and it never makes its window grow past the
// screen. What doesn't fit its one line ends in "…" and is told by the tooltip; a number gets smaller and stays whole.
// With setWordWrap it has several lines instead.
class ShownText : public QLabel {
public:
    // The role is one of the style sheet's: "title", "caption", "footer" …
    explicit ShownText(const QString &text = {}, const QString &role = {});
    QString Value() const { return text(); }

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    QSize Limited(QSize size, int characters) const;
    bool IsNumber() const;
    QFont FittingFont() const;
    QString Fitting() const;
};

// A text from data as a tooltip, which would otherwise obey its tags.
QString PlainTip(const QString &text);
