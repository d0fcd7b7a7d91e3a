#pragma once

#include <QSet>

// How many newer versions lie ready to be installed. Products that are one device count as one.
int count_pending_updates(const QSet<int> &connected);
