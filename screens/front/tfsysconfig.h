#pragma once

#include "screens/front/setup_pages.h"
#include "ui/forms/tfbaseform.h"

#include <map>

class QStackedWidget;
class SetupHelp;
class TImgBtn;

// The settings hub: a button for each page at the left, the page, and what it explains at the right.
class tfsysconfig : public TFbaseform {
public:
    explicit tfsysconfig(const std::vector<SetupPageEntry> &pages = SetupPages());

    static tfsysconfig &Of(QWidget &mainWindow); // it stays with that window, and its pages as they were left

    void OfferWizard(std::function<void()> show); // a button for it, in the programs that have one
    void ShowPageByTag(SetupTag tag);
    int exec() override;

private:
    void ShowPage(SetupPage &page);
    QWidget *MakePageButtons();
    QWidget *MakeHelpPanel();

    const std::vector<SetupPageEntry> &entries_;
    std::map<SetupTag, SetupPage *> pages_; // made when they are first opened
    std::map<SetupTag, TImgBtn *> buttons_;
    SetupTag shownTag_ = SetupTag::Basics;
    QStackedWidget *Panel2; // holds the pages
    SetupHelp *help_;
    QPushButton *wizardButton_;
    std::function<void()> showWizard_;
};
