#include "platform/report_descriptor.h"

#include <optional>

namespace
{
// Items as the descriptor codes them, without the two bits that tell the size of their data.
enum item : quint8 {
    item_input = 0x80,
    item_collection = 0xA0,
    item_end_collection = 0xC0,
    item_usage_page = 0x04,
    item_report_id = 0x84,
    item_push = 0xA4,
    item_pop = 0xB4,
    item_usage = 0x08,
    item_long = 0xFE // complete: long items have a form of their own
};

struct global_state {
    quint16 usage_page = 0;
    quint8 report_id = 0;
};

quint32 little_endian(const QByteArray &bytes)
{
    quint32 value = 0;
    for (int i = bytes.size() - 1; i >= 0; --i)
        value = value << 8 | quint8(bytes[i]);
    return value;
}
} // namespace

report_descriptor read_report_descriptor(const QByteArray &bytes)
{
    report_descriptor result;
    QVector<report_collection> &collections = result.collections;
    global_state state;
    QVector<global_state> pushed;
    std::optional<quint32> usage; // of four bytes when it names its page as well
    int depth = 0;

    for (int at = 0; at < bytes.size();) {
        const quint8 prefix = bytes[at++];
        if (prefix == item_long) {
            at += at < bytes.size() ? 2 + quint8(bytes[at]) : 0;
            continue;
        }
        const int size = (prefix & 3) == 3 ? 4 : prefix & 3;
        const quint32 value = little_endian(bytes.mid(at, size));
        at += size;

        switch (prefix & ~3) {
        case item_usage_page:
            state.usage_page = value;
            break;
        case item_report_id:
            state.report_id = value;
            result.numbered = true;
            break;
        case item_push:
            pushed.append(state);
            break;
        case item_pop:
            state = pushed.isEmpty() ? state : pushed.takeLast();
            break;
        case item_usage:
            usage = usage.value_or(value);
            break;
        case item_collection:
            if (depth++ == 0) {
                const quint32 named = usage.value_or(0);
                collections.append(
                    {named >> 16 ? quint16(named >> 16) : state.usage_page, quint16(named), {}});
            }
            break;
        case item_end_collection:
            depth -= depth > 0;
            break;
        case item_input:
            if (depth > 0)
                collections.last().input_ids.insert(state.report_id);
            break;
        }
        if ((prefix & 0x0C) == 0) // a main item ends the local ones
            usage.reset();
    }
    return result;
}
