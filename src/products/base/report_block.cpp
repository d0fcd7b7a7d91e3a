#include "products/base/report_block.h"

#include "persistence/record.h"

QByteArray report_block::empty(int profile) const
{
    QByteArray record(size, 0);
    if (!report) // no head either
        return record;
    record[0] = char(report);
    record[1] = char(size);
    if (size > 255)
        record[2] = char(size >> 8);
    if (high_byte_first)
        std::swap(record.data()[1], record.data()[2]);
    if (profile_at)
        record[profile_at] = char(profile);
    return record;
}

QVector<QByteArray> report_block::empty_set(int profiles) const
{
    QVector<QByteArray> records;
    for (int profile = 0; profile < profiles; ++profile)
        records.append(empty(profile));
    return records;
}

QByteArray report_block::sealed(QByteArray record, int profile) const
{
    const QByteArray head = empty(profile);
    record = record.left(size) + head.mid(record.size());
    if (report)
        record.replace(0, size > 255 ? 3 : 2, head.left(size > 255 ? 3 : 2));
    if (profile_at)
        record[profile_at] = char(profile);
    if (sum_at)
        store_block_sum(record.data(), sum_at);
    return record;
}
