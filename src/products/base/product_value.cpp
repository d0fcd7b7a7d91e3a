#include "products/base/product_value.h"

static product_value value_in(std::function<QByteArray &(int profile)> record, const value_place &place)
{
    const int shift = qCountTrailingZeroBits(place.mask);
    return {
        .get =
            [=](int profile) {
                const int held = (record(profile).at(place.at) & place.mask) >> shift;
                return (place.is_signed ? qint8(held) : held) - place.zero;
            },
        .set =
            [=](int profile, int value) {
                QByteArray &bytes = record(profile);
                bytes[place.at] = char(
                    (bytes.at(place.at) & ~place.mask) | ((value + place.zero) * (1 << shift) & place.mask));
            },
        .factory = place.factory,
    };
}

product_value value_in(QVector<QByteArray> &records, const value_place &place)
{
    return value_in([&records](int profile) -> QByteArray & { return records[profile]; }, place);
}

product_value value_in(QByteArray &record, const value_place &place)
{
    return value_in([&record](int) -> QByteArray & { return record; }, place);
}
