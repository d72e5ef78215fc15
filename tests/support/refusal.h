#pragma once

#include "core/error.h"

#include <functional>

// With which words an action refuses; none when it is done.
inline QString RefusalOf(const std::function<void()> &action)
{
    try {
        action();
        return {};
    } catch (const Error &error) {
        return error.Text();
    }
}
