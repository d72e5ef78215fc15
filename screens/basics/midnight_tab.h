#pragma once

#include "ui/forms/entry_fields.h"
#include "ui/forms/shown_fields.h"

class Database;

// When rooms cost the midnight rate.
class MidnightTab : public QWidget {
public:
    explicit MidnightTab(Database &db);

    void Load();

private:
    void Save();

    Database &db_;
    TimeEdit *start_, *end_;
    ShownFields shown_; // before anybody typed
};
