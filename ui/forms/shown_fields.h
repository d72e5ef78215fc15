#pragma once

#include <QStringList>
#include <QWidget>

#include <vector>

// A list whose lines are saved with its window.
class HoldsLines {
public:
    virtual QStringList Lines() const = 0; // as they are read

protected:
    ~HoldsLines() = default;
};

// What a window shows by one caption: "每消费", "1.00元积1分". Ticks are "是" or "否".
struct ShownField {
    QString caption;
    QStringList lines;                         // of a list; any other field has one
    std::vector<const QWidget *> widgets = {}; // that it is typed into or chosen in
    bool isList = false;
    QString secret = {}; // a password or key: the log only tells that it was changed
};
using ShownFields = std::vector<ShownField>;

enum class HiddenFields { LeftOut, Read };
// All tabs of a window. Some save what they hide, too: there it is no change when a choice hides it.
ShownFields ReadFields(const QWidget &window, HiddenFields hidden = HiddenFields::LeftOut);
void LeaveOutOfLog(QWidget &part); // a search, what can be chosen from, or lists that are saved by themselves

// As the system log tells them, behind what they belong to: "菜品：鱼，需要称重：原否，现是". Empty when nothing changed.
QString ChangesText(const ShownFields &before, const ShownFields &now, const QString &what = {});
QString AllText(const ShownFields &fields); // of a new row, without what is empty or "否"
