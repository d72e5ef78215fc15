#pragma once

#include "ui/forms/entry_fields.h"
#include "ui/forms/range_edit.h"
#include "ui/lists/typed_search.h"

// What the operator asks a report.
struct Asked {
    QString from, to;   // first and last minute, "yyyy-MM-dd HH:mm", also where only days or months are shown
    DateRange days;     // the days of the two
    QStringList chosen; // the code of each list's choice; "" for all
    QString text;       // of the search box, trimmed
    bool ticked = false;
};

// The filter bar of a report. Unlike ListFilters it hides no rows: each change has the question asked anew.
class ReportFilters : public QWidget {
public:
    struct Range {
        QString caption; // empty: the report has none
        Precision precision = Precision::Minute;
        QuickRanges quick = DeskRanges(); // none: one picker alone, for start and end
    };
    struct List {
        QString caption;
        QString all; // the first entry, "所有类型"; empty: there is none such
        std::vector<Option> options;
        QStringList searchCaptions = {}; // set: what the search box is called under each entry
        QString whenEmpty = {};          // set: without a choice nothing is asked, and the operator is told this
    };
    struct Description {
        Range range = {};
        std::vector<List> lists = {};
        QString search = {}; // caption of the search box; empty: there is none
        QString searchHint = {};
        QString tick = {}; // caption of a tick box
        bool ticked = false;
        QString button = "查询"; // "查找" goes to one thing, 查询 fills a list
    };

    ReportFilters(const Description &description, std::function<void()> query);

    Asked Question() const;                           // throws when a choice is missing
    void SetDays(const DateRange &days);              // asks nothing yet
    void Add(const QString &caption, QWidget *field); // a filter of the screen's own, before the button
    void SetList(size_t place, const List &list);     // another caption and other entries; it stands on the first

    RangeEdit &Pickers() { return *range_; }
    ChoiceEdit &Choice(size_t list) { return *choices_[list]; }
    TextEdit &Text() { return *text_; }
    TypedSearch &Search() { return *search_; }

    // `answer` is grey while other days stand here than those that it is about.
    void GreyWhenOld(QWidget &answer);
    void HasAnswered(const Asked &asked);

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    QLabel *Place(const QString &caption, QWidget *field);
    void AddRange(const Range &range);
    void ShowAge();
    QStringList Moments() const; // from the first to the last
    void AddList(const List &list);

    std::function<void()> query_;
    RangeEdit *range_ = nullptr;
    DateTimeEdit *day_ = nullptr;
    std::vector<ChoiceEdit *> choices_;
    std::vector<QLabel *> choiceCaptions_;
    QStringList whenEmpty_; // of each of them
    QLabel *searchCaption_ = nullptr;
    TextEdit *text_ = nullptr;
    TypedSearch *search_;
    TickEdit *tick_ = nullptr;
    QPushButton *button_;
    QWidget *answer_ = nullptr;
    QStringList answered_; // the moments that it is about
};
