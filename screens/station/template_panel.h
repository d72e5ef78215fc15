#pragma once

#include "core/tdm.h"

#include <QWidget>

class TickEdit;

// How bills are printed on an ordinary printer, and the way to their templates.
class TemplatePanel : public QWidget {
public:
    explicit TemplatePanel(tdm &dm);

    void Load();
    void Save();

private:
    tdm &dm_;
    std::vector<std::pair<QString, TickEdit *>> ticks_; // by their keys
};
