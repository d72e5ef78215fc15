#pragma once

// A list whose cells are typed in. A dialog asks it before it saves.
class HoldsTyping {
public:
    virtual bool
    TakeTyped() = 0; // what somebody is still typing counts from now on; false: it was refused, and he was told

protected:
    ~HoldsTyping() = default;
};
