/*
 * Declares a setup page that owns the handset and base station objects on which its two list
 * descriptions work.
 */
#pragma once

#include "rules/tables/base_stations.h"
#include "rules/tables/handsets.h"
#include "screens/setup_page.h"

// The waiters' handsets and their base stations.
class tfsys_wireless : public SetupPage {
public:
    explicit tfsys_wireless(Database &db);

private:
    ListPage::Description EditHandset();
    ListPage::Description EditBaseStation();

    Handsets handsets_;
    BaseStations bases_;
    // Set in the constructor, for the export command of the handset list.
    ListPage *handsetList_;
};
