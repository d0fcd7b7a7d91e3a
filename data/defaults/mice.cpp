#include "defaults.h"

#include "persistence/macro_layouts.h"
#include "persistence/record.h"

namespace
{
constexpr int profiles = 5;

void write_ostra(const QString &path)
{
    const QByteArray functions = QByteArray::fromHex(
        "01 02 03 0d 0e 15 16 11 12 09 0a 07 08 41 0d 0e 00 00 23 26 27 62 63 25 00 21 22");
    QByteArray buttons = record(99, "07 63");
    for (int button = 0; button < functions.size(); ++button)
        buttons[3 + 3 * button] = functions[button];

    const QByteArray first = record(
        35, "06 23 00 01 06 06 1f 03070b0f1f 03070b0f1f 01 03 0000 03 01 03 02 01 00 64fa 01 00 64fa 29");
    QVector<QByteArray> settings(profiles, first);
    const char colors[profiles] = {0x01, 0x14, 0x01, 0x0A, 0x15};
    for (int profile = 1; profile < profiles; ++profile) {
        settings[profile].replace(22, 2, QByteArray::fromHex("0001"));
        settings[profile][25] = settings[profile][29] = colors[profile];
        settings[profile][33] = 0;
    }

    QVector<QVector<macro_data_t>> macros(profiles, QVector<macro_data_t>(32));
    for (int profile = 0; profile < profiles; ++profile)
        for (macro_data_t &macro : macros[profile])
            macro.profile = quint8(profile);

    settings_file file(path);
    file.write("profile_setting", record(4, "05 04 00 01"));
    file.write("custom_scroll_enable", qint8(0));
    file.write("CustomColors", record(48, ""));
    file.write("btn_setting", QVector<QByteArray>(profiles, buttons));
    file.write("main_setting", settings);
    file.write("btn_macro_data", macros);
}

// RT100 and RT200
void write_rt(const QString &path)
{
    const struct {
        char lighting_mode;
        const char *left_color, *right_color;
        int effect;
    } differences[profiles] = {
        {9, "ff0000", "e68c00", 0x80},
        {10, "00ff00", "00ff64", 0x86},
        {3, "0000ff", "00ff32", 0x88},
        {4, "c8ff00", "00ff0a", 0x85},
        {1, "0048ff", "0048ff", 0x01},
    };
    QVector<QByteArray> settings;
    holtek_macro_info_t macros(profiles, QVector<mouse_macro_info_t>(16));
    for (int profile = 0; profile < profiles; ++profile) {
        const auto &[lighting_mode, left_color, right_color, effect] = differences[profile];
        QByteArray block = record(63,
            "06 3f 00 0000 1f 01 0800 1000 1800 2000 4000 0800 1000 1800 2000 4000 0000 03 09 06 ff 0f0000"
            "ffff000000 ffff000000 ffff000000");
        block[2] = char(profile);
        block[30] = lighting_mode;
        block.replace(38, 3, QByteArray::fromHex(left_color));
        block.replace(43, 3, QByteArray::fromHex(right_color));
        block[51] = char(effect);
        store_block_sum(block.data(), 61);
        settings.append(block);
        for (int button = 0; button < 16; ++button) {
            macros[profile][button].profile = quint8(profile);
            macros[profile][button].button = quint8(button + 1);
        }
    }
    QByteArray buttons =
        record(69, "07 45 00 00000101 00000201 00000301 00000901 00000a01 00000501 00000601 00000102");
    store_block_sum(buttons.data(), 67);

    settings_file file(path);
    file.write("m_profile_setting", record(4, "05 04 00 05"));
    file.write("m_main_setting", settings);
    file.write("m_btn_setting", QVector<QByteArray>(profiles, buttons));
    file.write("m_macro_info", macros);
    file.write("CustomColors", record(35, "000000ff 000000ff 000000ff 000000ff 000000ff 000000ff 000000ff"));
}

// Layouts of the side buttons that can be swapped: which positions are taken, and which of them are pairs.
void write_brel_buttons(const QString &path)
{
    const struct {
        const char *name;
        const char *setting;
    } layouts[] = {
        {"CS GO", "0x020F0F"},
        {"LEAGUE OF LEGENDS", "0x230E0F"},
        {"BATTLEFIELD 4", "0x230E0F"},
        {"Button Preset", "0x000FFF"},
    };
    QSettings file(path, QSettings::IniFormat);
    file.setValue("LOAD DEFAULT/VALUE", 1);
    int id = 0;
    for (const auto &[name, setting] : layouts) {
        file.setValue(QString("%1/ID").arg(name), id++);
        file.setValue(QString("%1/SETTING").arg(name), setting);
    }
}

// The sensor's codes for 200, 300, ... 8500 DPI.
void write_dpi_codes(const QString &path, const QString &model)
{
    const QByteArray codes = QByteArray::fromHex(
        "04 06 08 0b 0d 0f 12 14 16 19 1b 1d 20 22 24 27 29 2b 2e 30 32 34 37 39 3b 3e 40 42"
        "45 47 49 4c 4e 50 53 55 57 5a 5c 5e 61 63 65 68 6a 6c 6f 71 73 76 78 7a 7d 7f 81 84"
        "86 88 8b 8d 8f 92 94 96 99 9b 9d a0 a2 a4 a7 a9 ab ad b0 b2 b4 b7 b9 bc be c0 c3 c5");
    QSettings file(path, QSettings::IniFormat);
    for (int i = 0; i < codes.size(); ++i)
        file.setValue(QString("%1/%2").arg(model).arg(200 + 100 * i),
            QString("0x%1").arg(quint8(codes[i]), 2, 16, QChar('0')));
}
} // namespace

void write_mice(const QString &folder)
{
    write_ostra(folder + "ostra/OSTRA");
    write_rt(folder + "zinth/Zinth_default_profile.dat");
    write_brel_buttons(folder + "BrelDefaultButtons.dat");
    write_dpi_codes(folder + "melo/melo_dpi.ini", "MELO_100");
    write_dpi_codes(folder + "zinth/Zinth_Core_dpi.ini", "RT100");
}
