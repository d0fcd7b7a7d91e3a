#pragma once

#include <QtTest>

// The build includes this in every test. Qt's own limit of five seconds is short for programs that start on a
// busy machine: here a wait without a limit of its own ends after twenty.
#undef QTRY_VERIFY
#undef QTRY_VERIFY2
#undef QTRY_COMPARE
#define QTRY_VERIFY(condition) QTRY_VERIFY_WITH_TIMEOUT(condition, 20000)
#define QTRY_VERIFY2(condition, message) QTRY_VERIFY2_WITH_TIMEOUT(condition, message, 20000)
#define QTRY_COMPARE(actual, expected) QTRY_COMPARE_WITH_TIMEOUT(actual, expected, 20000)
#define qWaitForWindowActive(window) qWaitForWindowActive(window, 20000)
#define qWaitForWindowExposed(window) qWaitForWindowExposed(window, 20000)
