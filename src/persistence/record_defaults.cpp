#include "persistence/record_defaults.h"

namespace
{
struct preset {
    int at;
    quint8 value;
};

struct record_row {
    const char *names; // several records may look alike
    int size;
    int report; // -1: no report; else the id and the size stand in front
    std::initializer_list<preset> presets = {};
};

constexpr std::initializer_list<preset> caps_lock_function = {{5, 11}, {6, 10}};

const record_row rows[] = {
    {"kaldor2_mini_fn_data_t kaldor2_mini_air_fn_data_t", 262, 10},
    {"kaldor2_mini_fs_zone_data_t kaldor2_mini_air_fs_zone_data_t kaldor2_max_fs_zone_data_t", 518, 12},
    {"kaldor2_mini_caps_lock_data_t kaldor2_mini_air_caps_lock_data_t kaldor_pro_caps_lock_data_t "
     "kaldor2_mk_caps_lock_data_t caps_lock_key_t",
        11, 7, caps_lock_function},
    {"kaldor2_max_caps_lock_data_t", 14, 7, caps_lock_function},
    {"kaldor2_mini_report_13_t", 123, 0x13},
    {"kaldor2_mini_report_14_t kaldor2_mini_air_report_14_t", 112, 0x14},
    {"kaldor2_mini_report_16_t", 123, 0x16},
    {"kaldor_tkl_pro_fn_data_t kaldor2_mk_fn_data_t", 189, 10},
    {"kaldor_pro_fs_zone_data_t", 85, 12},
    {"mouse_btn_setting_69_t", 69, 7},
    {"macro_data_t", 2002, 14},
    {"kaldor2_mk_fs_zone_data_t", 89, 12},
    {"kaldor2_mk_m_data_t kaldor2_max_m_data_t", 53, 11},
    {"kaldor_pro_fn_data_t", 125, 10},
    {"kaldor_pro_m_data_t", 45, 11},
    {"kaldor2_max_fn_data_t", 181, 10},
    {"kaldor2_max_report_14_t", 128, 0x14},
    {"kaldor2_max_report_16_t", 56, 0x16, {{3, 30}, {4, 30}}},
    {"kaldor2_mini_air_default_setting_t", 34, -1,
        {{0, 3}, {1, 1}, {2, 1}, {3, 1}, {5, 15}, {9, 5}, {13, 1}, {14, 60}, {18, 1}, {19, 1}, {22, 20},
            {33, 1}}},
    {"qir_pair_table_t", 65, -1, {{1, 254}, {2, 3}}},
};
} // namespace

QByteArray default_record(const QByteArray &name)
{
    for (const record_row &row : rows) {
        if (!QByteArray(row.names).split(' ').contains(name))
            continue;
        QByteArray record(row.size, 0);
        if (row.report >= 0) {
            record[0] = char(row.report);
            record[1] = char(row.size);
            if (row.size > 255)
                record[2] = char(row.size >> 8);
        }
        for (const preset &one : row.presets)
            record[one.at] = char(one.value);
        return record;
    }
    return {};
}
