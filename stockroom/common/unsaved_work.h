#pragma once

namespace stockroom {

// A form of the main window that may hold what isn't stored yet.
class UnsavedWork {
public:
    virtual bool MayClose() const = 0; // the operator is asked while something would be lost

protected:
    ~UnsavedWork() = default;
};

} // namespace stockroom
