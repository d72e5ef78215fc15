#pragma once

#include "core/error.h"
#include "core/prompts.h"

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

// As a press on a form does it: a refusal is told. False when there was one.
inline bool Press(Prompts &prompts, const std::function<void()> &action)
{
    const QString refusal = RefusalOf(action);
    if (!refusal.isEmpty()) prompts.Say(refusal);
    return refusal.isEmpty();
}
