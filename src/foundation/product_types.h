#pragma once

#include <QtGlobal>

constexpr quint16 maker_vendor_id = 0xF0A1;
constexpr quint16 brand_vendor_id = 0xF0A2; // the parent brand's

// The numbers by which the suite knows its products: the "type" of each entry in settings.xml.
namespace product
{
enum type : int {
    none = 0,
    suite = 1, // the suite's own settings, log and folders
    firmware_updater = 3,
    mobile_app = 4, // the companion on the phone
    parl = 6, // the sync with the maker's other programs
    alien_fx = 7,
    gui_lighting = 27, // the global lighting page
    audio_driver = 73,

    // Wired mice
    brel_black = 8,
    brel_white = 9,
    halm_gray = 10,
    halm_white = 11,
    pesk = 12,
    halm_black = 18,
    vask_emp = 19,
    ostra = 21,
    ostra_stand = 22,
    vask_nuvo_vizor = 25,
    vask_orva = 26,
    vask_nuvo_ultra_icafe = 28,
    vask_nuvo_se = 29,
    vask_nuvo_sel = 37,
    halm_orva_black = 38,
    halm_orva_gray = 39,
    halm_orva_white = 40,
    melo_100 = 41,
    melo_120 = 42,
    vask_nuvo_ultra = 46,
    vask_orva_16k = 47,
    rt100 = 51,
    rt200 = 53,
    vask_pro = 56,
    vask_xp = 61,
    vask_air = 72,
    vask_air_bluetooth = 76, // the same mouse, seen over Bluetooth
    nuvo_sel = 82,

    // Wireless mice: on their cable, and their receivers and docks
    melo_200 = 43,
    melo_200_dongle = 48,
    vask_pro_air = 57,
    vask_pro_dongle = 58,
    zinth_pro_air = 62,
    zinth_pro_air_dongle = 63,
    vask_xp_air = 69,
    vask_xp_air_dongle = 70,
    vask_xp_air_dock = 71,
    nuvo_air = 83,
    nuvo_air_dongle = 84,

    // Keyboards
    fenk_mk_fx = 13,
    lidu_membrane = 14,
    pelto = 15,
    lidu_mechanical = 16,
    marqen = 17,
    pelto_fx = 20,
    tavo_plus = 23,
    tavo_plus_force = 24,
    vambo = 31,
    vambo_orva = 32,
    kaldor = 33,
    kaldor_100_orva = 34,
    kaldor_orva = 35,
    kaldor_tkl = 36,
    kaldor_tkl_pro = 54,
    kaldor_pro = 55,
    teskor = 59,
    solen = 60,
    kaldor_tkl_pro_2 = 64, // the same keyboard under a second id
    kaldor2_mini = 65,
    kaldor2_max = 68,
    kaldor2_mk = 77,
    solen_mini = 78,
    kaldor2_tkl = 85,
    kaldor2_mini_air = 80,
    kaldor2_mini_air_dongle = 81,

    // Headsets, microphone, lit mouse pads
    tobu_orva = 30,
    ixu_usb = 49,
    ixu_air_headset = 50, // on its cable
    ixu_air_dongle = 52, // serves the headset by radio
    qir_max_air = 66,
    qir_max_air_dock = 67,
    qir_pro_air = 74,
    qir_pro_air_dongle = 75,
    wicka_microphone = 79,
    orva_pad = 44,
    orva_pad_wide = 45,
};
}
