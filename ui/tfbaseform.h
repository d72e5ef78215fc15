#pragma once

#include <QDialog>

class QBoxLayout;
class QPushButton;
class QGridLayout;

// What every window is made of. Esc or Page Up closes it.
class TFbaseform : public QDialog {
public:
    explicit TFbaseform(const QString &title, QWidget *parent = nullptr);

    void reject() override; // Esc, Page Up and the window's own close button end here

protected:
    // The one button that Enter and F5 press, and the others beside it. The key stands in the caption: "确定(F5)".
    QPushButton *AddMainButton(QBoxLayout *row, const QString &caption, std::function<void()> action);
    QPushButton *AddButton(QBoxLayout *row, const QString &caption, std::function<void()> action);
    // A line of a form: caption at the left, field at the right.
    void AddRow(QGridLayout *rows, const QString &caption, QWidget *field);

    void keyPressEvent(QKeyEvent *event) override;
};
