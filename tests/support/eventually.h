#pragma once

#include <QTest>

// Whether something that another thread or program brings about comes true. Windows and timers go on meanwhile.
template <class Condition> bool Eventually(Condition holds) { return QTest::qWaitFor(holds, 40'000); }
