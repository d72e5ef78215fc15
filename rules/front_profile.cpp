/*
 * One pointer for the whole program says which profile holds, and WorkingAs swaps it.
 */
#include "rules/front_profile.h"

#include <utility>

namespace {

const FrontProfile *front = &desktopFront;

} // namespace

const FrontProfile &ThisFront() { return *front; }

WorkingAs::WorkingAs(const FrontProfile &profile) : before_(std::exchange(front, &profile)) {}

WorkingAs::~WorkingAs() { front = before_; }
