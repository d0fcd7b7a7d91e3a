#pragma once

#include "devices/base/device_link.h"

// How a product is asked for its firmware version, and how it writes the numbers. Each row of the product
// table has one. Here stands what several kinds of products share.
struct version_query {
    using answer = std::optional<QByteArray>;
    using decoder = int (*)(const QByteArray &answer);

    answer (*ask)(device_link &device, const version_query &query) = nullptr;
    const char *request = ""; // hexadecimal; zeros follow, up to the size
    int size = 0;
    decoder version = nullptr; // null when the product has none
    decoder dfu = nullptr; // likewise
    int region_at = 0; // of a keyboard's layout; 0: it does not tell
    bool tells_region_late = false; // only a while after the version

    QByteArray head() const { return QByteArray::fromHex(request); }
    QByteArray report() const { return head().leftJustified(size, 0); }
};

namespace version_queries
{
using answer_t = version_query::answer;

answer_t read_feature(device_link &device, const version_query &query);
answer_t read_short_or_long(device_link &device, const version_query &query); // pads and docks
answer_t output(device_link &device, const version_query &query); // answered by the next input report

int byte_at(const QByteArray &answer, int at); // 0 behind its end
int word_at(const QByteArray &answer, int at);
int bcd_at(const QByteArray &answer, int at);

template <int At> int plain(const QByteArray &answer)
{
    return byte_at(answer, At);
}

template <int At> int two_bytes(const QByteArray &answer)
{
    return byte_at(answer, At) * 100 + byte_at(answer, At + 1);
}

template <int At, int Then = At + 1> int bcd(const QByteArray &answer)
{
    return bcd_at(answer, At) * 100 + bcd_at(answer, Then);
}

template <int At> int hex_word(const QByteArray &answer)
{
    return QString::number(word_at(answer, At), 16).toInt();
}
} // namespace version_queries
