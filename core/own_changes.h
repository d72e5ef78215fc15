#pragma once

#include <algorithm>
#include <functional>
#include <iterator>

// A list that is stored as a whole: takes over what was added, changed and removed in a window since it was `shown`;
// what others `stored` meanwhile stays. Items with the same key are changed together.
template <class List, class Key = std::identity>
List WithOwnChanges(const List &stored, const List &shown, const List &now, Key key = {})
{
    if (stored == shown) return now;
    const auto isChanged = [&](const auto &item) {
        const auto alike = [&](const List &list) {
            List found;
            std::ranges::copy_if(list, std::back_inserter(found),
                                 [&](const auto &other) { return std::invoke(key, other) == std::invoke(key, item); });
            return found;
        };
        return alike(now) != alike(shown);
    };
    List result;
    std::ranges::copy_if(stored, std::back_inserter(result), std::not_fn(isChanged));
    std::ranges::copy_if(now, std::back_inserter(result), isChanged);
    return result;
}
