#pragma once

#include "kit/requests.h"

// Asks before a profile is deleted. Whoever asks cancels the question when the profile disappears before the
// user has answered.
class delete_question
{
public:
    ~delete_question() { cancel(); }

    bool ask(const QString &profile_name); // false, too, when this object has ended meanwhile
    void cancel();

private:
    QPointer<request_fm_c> m_open;
};
