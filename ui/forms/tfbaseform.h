#pragma once

#include <QDialog>

#include <functional>
#include <set>

class QBoxLayout;
class QGridLayout;
class QHBoxLayout;
class QPushButton;
class QShortcut;

// What every window is made of. Esc closes it, wherever the focus is; so does Page Up where nothing can be scrolled.
// A form that asks before it closes overrides reject(): these keys and the window's own close button end there.
class TFbaseform : public QDialog {
public:
    explicit TFbaseform(const QString &title, QWidget *parent = nullptr);

    int exec() override; // afterwards the window that was active before is so again
    void done(int result) override;
    void StandOver(const QWidget &part) { over_ = &part; } // of the window below, so that the rest of it can be read

protected:
    // The one button that Enter and F5 press, and the others beside it.
    // A function key in a caption, "打印(F8)", presses its button anywhere in the window.
    QPushButton *AddMainButton(QBoxLayout *row, const QString &caption, std::function<void()> action);
    QPushButton *AddButton(QBoxLayout *row, const QString &caption, std::function<void()> action);
    QPushButton *AddCancelButton(QBoxLayout *row, const QString &caption = "取消(Esc)"); // closes as Esc does
    static QHBoxLayout *AddButtonRow(QBoxLayout *page); // below what the page has; the buttons stand at its right end
    // A line of a form: caption at the left, field at the right. What else belongs behind the field goes into the given
    // line.
    QHBoxLayout *AddRow(QGridLayout *rows, const QString &caption, QWidget *field);
    void WalkWithKeys(QWidget *field);               // Enter and Down go on to the next field, Up goes back
    void IgnorePageUp();                             // then only Esc closes it
    void LeaveOnPageUp();                            // whatever could be scrolled
    virtual bool HasTyping() const { return false; } // that closing would lose: Page Up asks first

    bool event(QEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void showEvent(QShowEvent *event) override;
    void closeEvent(QCloseEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void TakePageUp();

    QShortcut *pageUp_;
    const QWidget *over_ = nullptr;
    bool leavesOnPageUp_ = false;
    std::set<const QObject *> walked_;
};

// Is a window of this name on the screen? Names are compared exactly.
bool IsFormOpen(const QString &name);
