#pragma once

#include "core/poller.h"
#include "rules/members/member_register.h"
#include "rules/members/member_variant.h"
#include "ui/forms/tfbaseform.h"
#include "ui/lists/grid_column.h"

class ChoiceEdit;
class Grid;
class PopupMenu;
class ShownText;
class TextEdit;
class TypedSearch;

std::vector<Column> MemberColumns(); // of the rows that MemberRegister lists
void HideWhatFewFillIn(Grid &members);

// The member register. It runs as a window, or stands as a page inside another one.
class TF_hygl : public TFbaseform {
public:
    explicit TF_hygl(const MemberVariant &variant);

    void Load();   // repeats the last query
    void Follow(); // the same by itself: nobody waits, and the list stays where it is
    Grid &GetGrid() { return *members_; }

protected:
    void showEvent(QShowEvent *event) override;

private:
    struct Command {
        QString caption;
        MemberRight right;
        std::function<void()> run;
        QString icon = {};
        QString menuCaption = {}; // where the list's menu has another word
    };
    std::vector<Command> MakeCommands();
    std::vector<Command> MakeCardCommands();
    void Start(const Command &command, const QString &caption); // every way to a command leads through here
    void AddToMenu(PopupMenu &menu, const std::vector<Command> &commands);

    QBoxLayout *MakeButtons();
    QBoxLayout *MakeFilters();
    void LoadTypes();
    void Search();
    void Ask(const MemberQuery &query);
    // He stays in sight, and chosen for the next command, also where he doesn't answer the last query: a lost card is
    // replaced.
    struct Kept {
        QString member;
        std::ptrdiff_t place;
    };
    Kept Keep(const QString &member) const;
    static Rows Find(Database &db, const MemberQuery &query, const Kept &kept);
    Rows Read(const Kept &kept = {}); // what the last query finds
    void ShowAge(const QString &age);
    void ShowState(std::optional<MemberState> state); // of those whom the boxes name

    // A command on the chosen member; `act` returns the member to select afterwards.
    // With a word in `refused` ("删除"), the built-in member is refused in those words.
    std::function<void()> OnMember(const QString &refused,
                                   std::function<std::optional<QString>(const Row &member)> act);
    using TakePayment = std::optional<QString> (*)(const MemberVariant &variant, const std::optional<Row> &member);
    std::function<void()> OnPayment(TakePayment take);
    template <class Dialog> Command CardCommand(const QString &word);
    void ShowChanged(const std::optional<QString> &member);

    const MemberVariant &variant_;
    const std::vector<Command> commands_, cardCommands_;
    MemberQuery query_;
    Grid *members_;
    ChoiceEdit *type_;
    TextEdit *text_;
    TypedSearch *typed_;
    ShownText *age_; // of the balances
    QPushButton *leave_;
    Poller poller_;
};
