#pragma once

#include "core/rights.h"
#include "core/seen_row.h"
#include "ui/lists/list_filters.h"

class QBoxLayout;
class QLabel;

// Asked before a row is changed or removed; false ends it there. To refuse, throw an Error with the words for the
// operator.
using RowCheck = std::function<bool(const Row &row)>;
RowCheck NotBuiltIn(const QByteArray &flag, const QString &refusal);
RowCheck NotUsed(std::function<void(const Row &row)> rule); // which throws when something still needs the row
RowCheck Confirmed(const QString &question);                // before it is removed
RowCheck Confirmed(std::function<QString(const Row &row)> question);

// A list with "添加", "修改" and "删除", made from a description. It has the buttons for which there is a function.
// Its rows have an `id`: before a command works on the chosen one, the list is read anew.
class ListPage : public QWidget {
public:
    struct Command { // more that can be done with the chosen row; the list is read anew after it
        QString caption;
        std::function<void(const Row &row)> run;
        QString icon = {};
    };
    struct Detail;
    enum class Edits { AddAndChange, OnlyAdd, OnlyChange }; // what `edit` is offered for
    struct Menu {                                           // the captions of a pop-up menu
        QString add = "添加", change = "修改", remove = "删除";
        bool replacesButtons = false;
    };

    struct Description {
        QString title; // of its tab
        QString what;  // what one row is, "就餐时段"
        Right right;   // asked first, whatever is done, and again when it is saved
        QByteArray key;
        std::vector<Column> columns;
        std::function<Rows()> rows;
        std::function<void()> mayAdd = {}; // throws when it refuses
        RowCheck mayChange = {};
        // Null adds. Gives the key to stand on, or nothing.
        std::function<std::optional<QString>(const Row *row)> edit = {};
        std::vector<RowCheck> mayRemove = {}; // in this order
        std::function<void(const SeenRow &row)> remove = {};
        bool isToldByRule = false; // which writes its own row for the system log when it removes one
        std::function<QString(const Row &row)> inWords = {}; // for that log, when the columns don't tell all
        std::function<QColor(const Row &)> textColour = {};
        QString hint = {}; // tooltip of the list
        bool opensOnDoubleClick = true;
        bool gridKeys = true;        // Enter changes and Delete removes the chosen row
        bool rowBeforeRight = false; // "修改" on an empty list is silent even without the right
        QStringList help = {};       // what the settings hub shows beside it

        std::vector<ListFilter> filters = {};
        std::optional<ListSearch> search = {};
        std::vector<Command> commands = {};     // with buttons of their own
        std::vector<Command> menuCommands = {}; // set: a right click offers all commands, and these
        bool printsAndExports = false;          // "打印" and "导出"
        std::vector<Detail> details = {};       // lists below this one, side by side
        QString heading = {};                   // set: it stands over the list, and the details stand beside it
        Edits edits = Edits::AddAndChange;
        std::optional<Menu> menu = {}; // set: a right click offers adding, changing and removing
    };
    // What belongs to the chosen row. Without `edit` and `remove` it is only to be read.
    struct Detail {
        std::function<QString(const Row *above)> caption; // null: the list above is empty
        std::function<Rows(const Row &above)> rows;
        Description list; // its own rows and title stay empty
    };

    explicit ListPage(Description description);

    void Load();
    void Need(const Right &right);  // where the list has no right of its own: that of the window it stands in
    void AddToBar(QWidget *widget); // behind the buttons
    const Description &GetDescription() const { return description_; }
    Grid &GetGrid() { return *grid_; }
    ListFilters &Filters() { return *filters_; }

private:
    struct Below {
        QLabel *caption;
        ListPage *list;
    };

    bool Adds() const { return description_.edit && description_.edits != Edits::OnlyChange; }
    bool Changes() const { return description_.edit && description_.edits != Edits::OnlyAdd; }
    QBoxLayout *MakeButtons();
    QWidget *MakeDetails();
    void AddMenu();
    void ShowDetails();
    void ChooseSame(const Row &row);
    std::optional<Row> ReadChosen();
    void Add();
    void Change();
    void Remove();
    void Run(const Command &command);
    void ShowChanged(const std::optional<QString> &key);
    QString InWords(const Row &row) const;
    // Needs the right as long as it runs; the list has the focus afterwards.
    std::function<void()> AndBack(std::function<void()> action);

    Description description_;
    Grid *grid_;
    QBoxLayout *buttons_ = nullptr;
    ListFilters *filters_ = nullptr;
    std::vector<Below> details_;
    std::function<QString()> above_; // of a detail: the row that it belongs to, in words
};
