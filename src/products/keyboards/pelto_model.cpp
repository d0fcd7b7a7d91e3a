#include "products/keyboards/pelto_model.h"

#include "foundation/product_types.h"

namespace
{
QByteArray entry(int type, int b1, int b2, int b3 = 0)
{
    return QByteArray(1, char(type)) + char(b1) + char(b2) + char(b3);
}

QByteArray consumer(int usage)
{
    return entry(3, 0, usage & 0xFF, usage >> 8);
}

// Functions 129 to 131 are each model's own.
pelto_model::entries functions_with(int type_of_own)
{
    pelto_model::entries functions;
    for (int bit = 0; bit < 3; ++bit)
        functions[129 + bit] = entry(type_of_own, 0, 1 << bit);
    for (int code = 192; const int usage : {0x18A, 0x192, 0x194, 0, 0x221, 0x223, 0x224, 0x225, 0x226, 0x227,
                             0x22A, 0x183, 0xCD, 0xB5, 0xB6, 0xB7, 0xE9, 0xEA, 0xE2})
        if (const int function = code++; usage)
            functions[function] = consumer(usage);
    return functions;
}

pelto_model pelto()
{
    pelto_model model = {.type = product::pelto,
        .positions = 160,
        .sum_mask = 0x8B,
        .key_map_size = 640,
        .macro_type = 0x0D,
        .macro_size = 128,
        .functions = functions_with(2),
        .fixed = {{79, entry(0x10, 0, 0)}, {106, entry(0x0B, 0, 1, 1)}, {126, entry(5, 0, 2)},
            {127, consumer(0xE2)}, {133, consumer(0xEA)}, {134, consumer(0xE9)}},
        .first_matrix = QByteArray(480, 0),
        .first_light = QByteArray::fromHex("000400 02 000A 000000"),
        .position_of_key = {{key_id::fn, 79}}};

    // The upper row has second functions of the keyboard's own.
    for (int key = 2; const int position : {41, 49, 109, 111, 42, 50, 58, 66, 74, 78, 62, 70, 28, 36, 37}) {
        model.fixed[position] = entry(0x10, 1, key == 16 ? 15 : key - 2);
        model.position_of_key[key++] = position;
    }
    QMap<int, int> functions = {{0, 199}, {8, 202}, {71, 194}};
    for (int position = 122;
         const int code : {205, 198, 205, 200, 0, 210, 0, 192, 196, 210, 207, 209, 208, 197})
        functions[position++] = code;
    for (auto function = functions.begin(); function != functions.end(); ++function)
        model.first_matrix[3 * function.key()] = char(*function);

    model.position_of_key[108] = 128; // Alt
    int free = 0;
    for (int id = 1; id <= key_id::last_numbered; ++id) {
        const char usage = char(keyboard_key(id).usage);
        while (functions.contains(free) || model.fixed.contains(free))
            ++free;
        if (usage && !model.position_of_key.contains(id))
            model.position_of_key[id] = free++;
        if (usage && id != key_id::fn)
            model.first_matrix.replace(3 * model.position_of_key[id], 3, QByteArray(1, usage) + '\0' + usage);
    }
    return model;
}

pelto_model pelto_fx()
{
    pelto_model model = {.type = product::pelto_fx,
        .is_fx = true,
        .positions = 126,
        .sum_mask = 0xFF,
        .key_map_size = 512,
        .macro_type = 4,
        .first_macro = 1,
        .macro_size = 192,
        .functions = functions_with(1),
        .fixed = {{107, consumer(0xE2)}, {113, consumer(0xEA)}, {119, consumer(0xE9)}, {125, entry(8, 0, 0)},
            {60, entry(2, 0, 0)}, {6, entry(0, 0, 0xE3, 1)}},
        .first_matrix = QByteArray::fromHex(
            "E000E0 E100E1 390039 2B002B 350035 290029 E300E3 1D001D 040004 140014 1E001E 640064"
            "E200E2 1B001B 160016 1A001A 1F001F 3A003A 910091 060006 070007 080008 200020 3B003B"
            "000000 190019 090009 150015 210021 3C003C 2C002C 050005 0A000A 170017 220022 3D003D"
            "000000 110011 0B000B 1C001C 230023 3E003E 000000 100010 0D000D 180018 240024 3F003F"
            "900090 360036 0E000E 0C000C 250025 400040 E600E6 370037 0F000F 120012 260026 410041"
            "000000 380038 330033 130013 270027 420042 650065 870287 340034 2F002F 2D002D 430043"
            "B80220 E500E5 B8021F 300030 2E002E 440044 E400E4 890289 280028 310031 2A002A 450045"
            "500050 B80222 B80421 4C004C 490049 460046 510051 520052 B80422 4D004D 4A004A 470047"
            "4F004F 000000 000000 4E004E 4B004B 480048 620062 590059 5C005C 5F005F 530053 D20000"
            "B8041E 5A005A 5D005D 600060 540054 D10000 630063 5B005B 5E005E 610061 550055 D00000"
            "580058 000000 570057 B80420 560056 000000"),
        .first_light = QByteArray::fromHex("000800 03 0532 080100"),
        .position_of_key = {
            {key_id::fn, 60}, {79, 81}}}; // the key beside a tall Enter is the one above a flat one
    for (int key = 0; key < 15; ++key)
        model.fixed[17 + 6 * key] = entry(0, 0, 0x3A + key);
    for (int id = 1; id <= key_id::last_numbered; ++id)
        for (int position = 0; position < model.positions; ++position)
            if (const quint8 usage = keyboard_key(id).usage;
                usage && model.first_matrix[3 * position] == char(usage))
                model.position_of_key[id] = position;
    return model;
}
} // namespace

const pelto_model *find_pelto_model(int product_type)
{
    static const pelto_model plain = pelto(), fx = pelto_fx();
    return product_type == plain.type ? &plain : product_type == fx.type ? &fx : nullptr;
}
