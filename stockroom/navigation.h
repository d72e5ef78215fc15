#pragma once

#include "stockroom/menu_entries.h"

namespace stockroom {

// The main window's first tab: three buttons at the left, each with a page of large buttons.
class Navigation : public QWidget {
public:
    using Open = std::function<void(const MenuEntry &entry)>;
    explicit Navigation(const Open &open);
};

} // namespace stockroom
