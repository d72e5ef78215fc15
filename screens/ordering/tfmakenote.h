#pragma once

#include "rules/ordering/order_dialogs.h"
#include "ui/forms/choice_dialog.h"

class ChoiceEdit;
class DishTicks;
class QLineEdit;
class QListWidget;
class QListWidgetItem;
class RequestCatalogue;

// What the kitchen should heed for some dishes of the order: requests from the catalogue and free texts.
class tfmakenote : public ChoiceDialog {
public:
    explicit tfmakenote(const CookingNoteTask &task);

    std::optional<CookingNote> Run();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QWidget *MakeCatalogue();
    QWidget *MakeChosen(const QStringList &requests);
    void Filter();
    void TakeFound(); // Enter in the search box
    void Choose(const QString &request, bool ticked);
    void Remove(QListWidgetItem *request);
    void AddOwnText();
    void Confirm();
    QStringList Chosen() const;

    QLineEdit *search_, *ownText_;
    ChoiceEdit *category_;
    RequestCatalogue *catalogue_;
    QListWidget *chosen_;
    DishTicks *dishes_ = nullptr; // a temporary dish has none
};
