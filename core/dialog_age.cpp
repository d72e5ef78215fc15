#include "core/dialog_age.h"

#include <utility>

namespace {

thread_local const DialogAge *saving = nullptr;

} // namespace

DialogAge::DialogAge(Clock::time_point opened) : opened_(opened), outer_(std::exchange(saving, this)) {}

DialogAge::~DialogAge() { saving = outer_; }

qint64 DialogAge::Milliseconds()
{
    return saving ? std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - saving->opened_).count() : 0;
}
