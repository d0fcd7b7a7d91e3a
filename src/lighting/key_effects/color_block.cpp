#include "lighting/key_effects/color_block.h"

#include "lighting/key_effects/color_list.h"

namespace
{
constexpr int keys = 120;
constexpr int palette_size = 7;

// How the keyboard drives an LED for a value of a channel.
struct drive {
    int value;
    int level;

    bool operator==(const drive &) const = default;
};

constexpr drive drives_from_64[] = {{32, 1}, {13, 4}, {11, 5}, {17, 3}, {23, 2}, {14, 4}, {12, 5}, {37, 1},
    {15, 4}, {19, 3}, {11, 6}, {13, 5}, {10, 7}, {9, 8}, {7, 11}, {8, 10}, {9, 9}, {7, 12}, {8, 11}, {8, 12},
    {7, 14}, {9, 11}, {10, 10}, {8, 13}, {9, 12}, {10, 11}, {9, 13}, {13, 9}, {12, 10}, {15, 8}, {14, 9},
    {13, 10}, {16, 8}, {15, 9}, {19, 7}, {17, 8}, {14, 10}, {13, 11}, {16, 9}, {18, 8}, {15, 10}, {14, 11},
    {13, 12}, {17, 9}, {19, 8}, {16, 10}, {18, 9}, {26, 6}, {23, 7}, {21, 8}, {19, 9}, {16, 11}, {15, 12},
    {14, 13}, {18, 10}, {20, 9}, {17, 11}, {16, 12}, {19, 10}, {21, 9}, {24, 8}, {31, 6}, {22, 9}, {17, 12},
    {16, 13}, {19, 11}, {23, 9}, {21, 10}, {26, 8}, {34, 6}, {30, 7}, {22, 10}, {27, 8}, {35, 6}, {31, 7},
    {25, 9}, {28, 8}, {32, 7}, {26, 9}, {24, 10}, {27, 9}, {25, 10}, {23, 11}, {28, 9}, {26, 10}, {24, 11},
    {29, 9}, {21, 13}, {27, 10}, {25, 11}, {34, 8}, {28, 10}, {26, 11}, {29, 10}, {27, 11}, {30, 10},
    {28, 11}, {31, 10}, {43, 7}, {29, 11}, {35, 9}, {32, 10}, {36, 9}, {26, 13}, {41, 8}, {31, 11}, {25, 14},
    {27, 13}, {30, 12}, {33, 11}, {31, 12}, {34, 11}, {32, 12}, {35, 11}, {47, 8}, {39, 10}, {36, 11},
    {40, 10}, {37, 11}, {45, 9}, {35, 12}, {57, 7}, {42, 10}, {39, 11}, {34, 13}, {40, 11}, {44, 10},
    {41, 11}, {45, 10}, {50, 9}, {42, 11}, {39, 12}, {43, 11}, {40, 12}, {44, 11}, {41, 12}, {45, 11},
    {42, 12}, {46, 11}, {43, 12}, {47, 11}, {38, 14}, {44, 12}, {48, 11}, {45, 12}, {54, 10}, {46, 12},
    {50, 11}, {47, 12}, {44, 13}, {48, 12}, {45, 13}, {53, 11}, {46, 13}, {50, 12}, {47, 13}, {51, 12},
    {48, 13}, {52, 12}, {49, 13}, {46, 14}, {50, 13}, {51, 13}, {52, 13}, {49, 14}, {53, 13}, {54, 13},
    {59, 12}, {55, 13}, {56, 13}, {61, 12}, {57, 13}, {54, 14}, {63, 12}, {59, 13}, {60, 13}, {61, 13},
    {58, 14}, {63, 13}, {59, 14}, {56, 15}, {60, 14}, {57, 15}, {61, 14}, {58, 15}, {62, 14}, {59, 15},
    {63, 14}, {60, 15}, {61, 15}, {62, 15}, {63, 15}};

drive drive_for(int value)
{
    return value < 64 ? drive{value, 0} : drives_from_64[value - 64];
}

// Where the parts of one channel lie in the block.
struct channel_place {
    explicit channel_place(int channel)
        : key_slots(60 * channel)
        , values(180 + palette_size * channel)
        , levels(201 + 4 * channel)
    {
    }

    int key_slots;
    int values;
    int levels;
};

void put_nibble(QByteArray &block, int at, int index, int nibble)
{
    block.data()[at + index / 2] |= char(nibble << index % 2 * 4);
}

int get_nibble(const QByteArray &block, int at, int index)
{
    return block[at + index / 2] >> index % 2 * 4 & 15;
}

// With more values than the palette holds, neighbours share a slot.
void pack_channel(QByteArray &block, const channel_place &place, const std::map<int, int> &by_key)
{
    QVector<int> values;
    for (const auto &[key, value] : by_key)
        if (!values.contains(value))
            values.append(value);
    std::ranges::sort(values);

    const float step = std::max(values.size() / float(palette_size), 1.0f);
    for (int slot = 0; slot < std::min(values.size(), palette_size); ++slot) {
        const drive entry = drive_for(slot == palette_size - 1 ? values.last() : values[int(slot * step)]);
        block[place.values + slot] = char(entry.value);
        put_nibble(block, place.levels, slot, entry.level);
    }
    for (const auto &[key, value] : by_key)
        put_nibble(
            block, place.key_slots, key, std::min(int(values.indexOf(value) / step) + 1, palette_size));
}
} // namespace

QByteArray pack_color_block(const std::map<int, QColor> &by_key)
{
    QByteArray block(color_block_size, 0);
    for (int channel = 0; const auto part : {&QColor::red, &QColor::green, &QColor::blue}) {
        std::map<int, int> values;
        for (const auto &[key, color] : by_key)
            if (key >= 0 && key < keys)
                values[key] = (color.*part)();
        pack_channel(block, channel_place(channel++), values);
    }
    return block;
}

int slot_in_block(const QByteArray &block, int key, int channel)
{
    const bool is_there = block.size() >= color_block_size && key >= 0 && key < keys;
    return is_there ? get_nibble(block, channel_place(channel).key_slots, key) : 0;
}

QColor color_in_block(const QByteArray &block, int key)
{
    const auto value_of = [&](int channel) {
        const channel_place place(channel);
        const int slot = slot_in_block(block, key, channel) - 1;
        if (slot >= 0 && slot < palette_size)
            for (int value = 0; value < 256; ++value)
                if (drive_for(value)
                    == drive{block[place.values + slot], get_nibble(block, place.levels, slot)})
                    return value;
        return 0;
    };
    return QColor(value_of(0), value_of(1), value_of(2));
}

QColor stored_color(int index)
{
    return index == 0 ? QColor(179, 0, 0)
        : index == 30 ? QColor(10, 100, 200)
                      : default_palette().value(index);
}
