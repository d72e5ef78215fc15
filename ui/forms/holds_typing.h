#pragma once

// A list whose cells are typed in. A dialog asks it before it saves.
class HoldsTyping {
public:
    // What somebody is still typing counts from now on; false: it was refused, and he was told.
    virtual bool TakeTyped() = 0;

protected:
    ~HoldsTyping() = default;
};
