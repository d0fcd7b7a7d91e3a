#include "products/headsets/record_number.h"

#include <cmath>

double record_number::in(const QByteArray &record) const
{
    const char *bytes = record.constData() + at;
    const double value = kind == byte ? quint8(*bytes)
        : kind == int32               ? double(qFromLittleEndian<qint32>(bytes))
        : kind == float32             ? qFromLittleEndian<float>(bytes)
                                      : qFromLittleEndian<double>(bytes);
    return std::isfinite(value) ? value : 0;
}

int record_number::whole_in(const QByteArray &record) const
{
    return int(std::lround(std::clamp(in(record), -1e9, 1e9)));
}

void record_number::put(QByteArray &record, double value) const
{
    char *bytes = record.data() + at;
    switch (kind) {
    case byte:
        *bytes = char(int(value));
        return;
    case int32:
        return qToLittleEndian(qint32(value), bytes);
    case float32:
        return qToLittleEndian(float(value), bytes);
    case float64:
        return qToLittleEndian(value, bytes);
    }
}

QByteArray make_record(int size, std::initializer_list<std::pair<record_number, double>> numbers)
{
    QByteArray record(size, 0);
    for (const auto &[number, value] : numbers)
        number.put(record, value);
    return record;
}
