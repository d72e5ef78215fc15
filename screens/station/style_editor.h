#pragma once

#include "ui/forms/entry_fields.h"
#include "ui/forms/shown_fields.h"
#include "ui/forms/tfbaseform.h"

// What the editors of ticket and receipt styles share: the list of styles, and how one is saved, copied and removed.
// What stands in the fields is previewed at once.
class StyleEditor : public TFbaseform {
protected:
    StyleEditor(const QString &title, const QStringList &names, const QString &style);

    // Nothing is saved while a number is missing: the operator reads that `what` isn't right.
    TickEdit *MakeTick(const QString &caption);
    NumberEdit *MakeNumber(const QString &name, const QString &what);

    enum class AfterSaving { Stay, Close };
    void AddBar(QBoxLayout *page, AfterSaving after);
    void ShowStyle(); // as it is stored
    QString Name() const { return names_->Value(); }

    virtual void FillFields() = 0;
    virtual void ShowPreview() = 0;

    // The chosen style in the database.
    virtual bool IsBuiltIn() const = 0; // it may be changed, but not removed
    virtual void Store() = 0;
    virtual void StoreAs(const QString &name) = 0; // throws when the name is taken
    virtual void Delete() = 0;

    ChoiceEdit *const names_;

private:
    void ShowChange();
    QString WhyNot() const; // a number is missing; empty when all are there
    void CheckNumbers() const;
    void Save(AfterSaving after);
    void SaveAs();
    void Remove();

    std::vector<std::pair<NumberEdit *, QString>> numbers_;
    bool filling_ = false;
    ShownFields shown_; // as it is stored
};
