#include "products/mice/dpi_layout.h"

#include "persistence/settings.h"

#include <QHash>

#include <algorithm>

// A sensor's codes by DPI. The file has one group, named after the mouse.
static const QMap<int, int> &sensor_codes(const char *name)
{
    static QHash<QByteArray, QMap<int, int>> known;
    QMap<int, int> &codes = known[name];
    if (codes.isEmpty()) {
        QSettings file(get_default_file(name), QSettings::IniFormat);
        file.beginGroup(file.childGroups().value(0));
        for (const QString &dpi : file.childKeys())
            codes[dpi.toInt()] = file.value(dpi).toString().toInt(nullptr, 16);
    }
    return codes;
}

int dpi_layout::read(const QByteArray &record, int place) const
{
    int value = 0;
    for (int byte = width - 1; byte >= 0; --byte)
        value = value << 8 | quint8(record[place + byte]);
    if (codes)
        return sensor_codes(codes).key(value, if_unknown);
    const int found = (value + offset) * unit;
    return if_unknown && (found < lowest || found > highest) ? if_unknown : found;
}

void dpi_layout::write(QByteArray &record, int place, int dpi) const
{
    const int steps = std::clamp(dpi, least(), highest) / unit;
    const int stored = codes ? sensor_codes(codes).value(steps * unit) : steps - offset;
    for (int byte = 0; byte < width; ++byte)
        record[place + byte] = char(stored >> 8 * byte);
}

int dpi_layout::get(const QByteArray &record, int stage) const
{
    return read(record, at + stage * width);
}

int dpi_layout::get_y(const QByteArray &record, int stage) const
{
    return read(record, (y_at == nowhere ? at : y_at) + stage * width);
}

void dpi_layout::set(QByteArray &record, int stage, int dpi) const
{
    set_x(record, stage, dpi);
    set_y(record, stage, dpi);
}

void dpi_layout::set_x(QByteArray &record, int stage, int dpi) const
{
    write(record, at + stage * width, dpi);
}

void dpi_layout::set_y(QByteArray &record, int stage, int dpi) const
{
    if (y_at != nowhere)
        write(record, y_at + stage * width, dpi);
}

void dpi_layout::move(QByteArray &record, int stage, bool up) const
{
    for (const int first : {at, y_at}) {
        const int place = first + stage * width;
        if (first != nowhere)
            write(record, place, read(record, place) + (up ? spacing() : -spacing()));
    }
}

static bool is_bit_set(const QByteArray &record, int at, int bit)
{
    return bit < dpi_stage_count && record.at(at) >> bit & 1;
}

bool dpi_layout::is_enabled(const QByteArray &record, int stage) const
{
    return enabled_at == nowhere || is_bit_set(record, enabled_at, stage);
}

bool dpi_layout::is_automatic(const QByteArray &record, int stage) const
{
    return automatic_at != nowhere && is_bit_set(record, automatic_at, stage);
}
