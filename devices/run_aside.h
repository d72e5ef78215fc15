#pragma once

#include <functional>

// Does something slow in another thread and waits for it under the hourglass. Windows are painted and timers run
// meanwhile; keys and clicks wait. So `work` touches neither a widget nor the main connection. What it throws is thrown
// here.
void RunAside(const std::function<void()> &work);

template <class Work> auto AnswerAside(Work work)
{
    decltype(work()) answer{};
    RunAside([&] { answer = work(); });
    return answer;
}
