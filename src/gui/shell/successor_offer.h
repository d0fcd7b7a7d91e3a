#pragma once

#include <QList>

#include <optional>

// The suite has a successor that serves some of its products. Users of these hear of it once for each.
struct successor_offer {
    QList<int> supported;
    QList<int> unsupported;
};
std::optional<successor_offer> find_successor_offer(const QList<int> &products);
