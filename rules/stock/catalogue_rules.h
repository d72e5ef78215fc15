#pragma once

// Where the inventory keeps goods and warehouses otherwise than the front desks. As it stands here, it is the front
// desks'.
struct CatalogueRules {
    bool listsNewDish = true;     // the dish that is made with a goods item goes on the built-in menu
    bool makesMissingDish = true; // changing a goods item makes the dish that it names
    bool stockRowsAreUse = false; // a stock row alone keeps goods and warehouses from being deleted
};
