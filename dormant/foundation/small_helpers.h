#pragma once

#include <QString>

class QTimer;

QString get_section_between(const QString &text, const char *start, const char *end);
void stop_and_delete_timer(QTimer *&timer); // null is passed over
