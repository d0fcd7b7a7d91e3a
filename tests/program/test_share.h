#pragma once

#include <QString>

// Tests named every_... play their cases in shares, side by side. With TEST_SHARE=2/4 one of every four
// cases, which are counted from 1, is played.
inline bool is_in_share(int number)
{
    const QString share = qEnvironmentVariable("TEST_SHARE", "1/1");
    return number % share.section('/', 1).toInt() == share.section('/', 0, 0).toInt() - 1;
}
