#pragma once

enum class TableState { Free = 0, Occupied = 1, Reserved = 2, Dirty = 3, Disabled = 4 };

// New guests can sit down there.
inline bool IsOpenable(TableState state) { return state == TableState::Free || state == TableState::Reserved; }
