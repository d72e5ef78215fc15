#pragma once

#include <QObject>
#include <QSet>

#include <functional>

class QLineEdit;
class QTableView;

// A text in a search box that was not yet looked for. The row that is chosen meanwhile isn't the one that the operator
// has in mind, unless he clicks it. A search that was emptied looks for nobody: the next command works on that row.
class TypedSearch : public QObject {
public:
    TypedSearch(QObject *parent, std::function<void()> run);

    void ReadsFrom(QLineEdit &field);
    void ChoosesIn(QTableView &list);
    void HasRun() { waiting_.clear(); }
    bool RunFirst(); // true: it was still waiting

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void FollowField(QLineEdit &field, const QEvent &event);

    std::function<void()> run_;
    QSet<const QLineEdit *> waiting_;
    bool isDone_ = false; // with the text in the field: the next one replaces it
};
