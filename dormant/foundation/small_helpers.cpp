#include "dormant/foundation/small_helpers.h"

#include <QTimer>

QString get_section_between(const QString &text, const char *start, const char *end)
{
    return text.section(start, 1, 1).section(end, 0, 0);
}

void stop_and_delete_timer(QTimer *&timer)
{
    delete std::exchange(timer, nullptr);
}
