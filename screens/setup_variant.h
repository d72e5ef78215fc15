#pragma once

// What the programs do differently in the setup pages that they share. As it stands here, it is the front desks'.
struct SetupVariant {
    bool gridKeys = true;    // Enter changes and Delete removes the chosen row of a list
    bool fieldKeys = true;   // Enter, Down and Up walk through the fields of a dialog
    bool uniqueNames = true; // a name that is taken is refused
    bool helpText = true;
};
