#pragma once

#include <QWidget>

#include <functional>

class QHBoxLayout;
class QPushButton;

// Large tabs in one row, of which at most one is chosen. Those that don't fit stand on further pages.
class TabRow : public QWidget {
public:
    explicit TabRow(const QString &name, int tabWidth); // its page buttons are NAME_left and NAME_right

    void SetTabs(const QStringList &captions); // none is chosen then
    const QStringList &Tabs() const { return captions_; }
    int Chosen() const { return chosen_; } // -1: none
    void Choose(int tab);                  // and shows its page; doesn't call onTapped

    std::function<void(int tab)> onTapped; // it is chosen only when this says so

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    int TabsOnPage() const;
    void TurnPage(int step);
    void ShowPage();
    QPushButton *Place(int index);

    const int tabWidth_;
    QStringList captions_;
    int chosen_ = -1;
    int inSight_ = 0; // the page with this tab is shown
    QHBoxLayout *row_;
    std::vector<QPushButton *> places_;
    QPushButton *left_, *right_;
};
