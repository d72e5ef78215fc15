#pragma once

#include <functional>

// Calls back from the event loop when the system asks this program to end (shutdown, end of the session, Ctrl+C).
void OnEndSignal(std::function<void()> action);
