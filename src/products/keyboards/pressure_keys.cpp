#include "products/keyboards/pressure_keys.h"

#include "contracts/profile_records.h"

namespace
{
constexpr int name_size = 240, entries_at = 241, entry_size = 11;
constexpr int setup_size = pressure_keys::count * (entry_size + 3);

// For each key: mode, number, three hotkeys as usage+modifiers, and the depths.
constexpr struct {
    const char *name;
    const char *keys; // none: as the one before
} preset_rows[] = {
    // clang-format off
    {"Disabled", "0 6D 14/-/- 5-50-100|0 6A 1A/-/- 5-50-100|0 6C 08/-/- 5-50-100|0 69 04/-/- 5-50-100|0 6B 16/-/- 5-50-100|0 68 07/-/- 5-50-100"},
    {"Custom setting", "0 6D 14/-/- 5-50-100|1 6A 1A/-/- 5-50-100|0 6C 08/-/- 5-50-100|2 69 04/-/- 5-50-100|2 6B 16/-/- 5-50-100|2 68 07/-/- 5-50-100"},
    {"Battlefield", "0 6D -/-/- 5-50-100|2 6A -/1A/1A+02 1-5-100|0 6C -/-/- 5-50-100|0 69 -/04/04+04 5-50-100|0 6B -/-/- 5-50-100|0 68 -/07/07+04 5-50-100"},
    {"BrainBread 2", "0 6D -/-/- 5-50-100|2 6A -/1A/1A+04 1-5-100|0 6C -/-/- 5-50-100|2 69 -/04/04+04 1-5-100|2 6B -/16/16+04 1-5-100|2 68 -/07/07+04 1-5-100"},
    {"CS:GO", "0 6D -/-/- 5-30-100|2 6A -/1A+02/1A 1-5-100|0 6C -/-/- 1-5-100|2 69 -/04+02/04 1-5-100|2 6B -/16+02/16 1-5-100|2 68 -/07+02/07 1-5-100"},
    {"DARK SOULS II", "0 6D -/-/- 5-50-100|2 6A -/1A+08/1A 1-5-100|0 6C -/-/- 5-50-100|2 69 -/04+08/04 1-5-100|2 6B -/16+08/16 1-5-100|2 68 -/07+08/07 1-5-100"},
    {"DARK SOULS III", nullptr},
    {"GTA V Driving", "0 6D -/-/- 5-50-100|1 6C -/1A/1A+02 1-5-100|0 6C -/-/- 5-50-100|1 69 -/04/04+02 1-5-100|1 6D -/16/16+02 1-5-100|1 68 -/07/07+02 1-5-100"},
    {"Overwatch", "0 6D -/-/- 5-50-100|2 6C -/1A/1A+04 1-5-100|0 6C -/-/- 5-50-100|2 69 -/04/04+04 1-5-100|2 6D -/16/16+04 1-5-100|2 68 -/07/07+04 1-5-100"},
    {"Resident Evil 5", "0 6D -/-/- 5-50-100|2 6C -/1A/1A+02 1-5-100|0 6C -/-/- 5-50-100|0 69 -/04/04+04 5-50-100|0 6D -/16/16+04 5-50-100|0 68 -/07/07+04 5-50-100"},
    {"Resident Evil 6", nullptr},
    {"Rocket League", "0 6D -/-/- 5-50-100|0 6A -/-/- 5-50-100|0 6C -/-/- 5-50-100|2 69 -/04/04+02 1-5-100|0 6B -/-/- 5-50-100|2 68 -/07/07+02 1-5-100"},
    {"Team Fortress 2", "0 6D -/-/- 5-50-100|2 6A -/1A/1A+04 1-5-100|0 6C -/-/- 5-50-100|2 69 -/04/04+04 1-5-100|2 6B -/16/16+04 1-5-100|2 68 -/07/07+04 1-5-100"},
    {"Watch Dog", "0 6D -/-/- 5-50-100|2 6A -/1A/1A+02 1-5-100|0 6C -/-/- 5-50-100|2 69 -/04/04+02 1-5-100|2 6B -/16/16+02 1-5-100|2 68 -/07/07+02 1-5-100"},
    // clang-format on
};

QByteArray hotkey(const QByteArray &text)
{
    if (text == "-")
        return QByteArray(3, 0);
    return '\xB8' + QByteArray::fromHex(text.mid(3)).leftJustified(1, 0) + QByteArray::fromHex(text.left(2));
}

QByteArray setup_of(const QByteArray &text)
{
    QByteArray entries, depths;
    for (const QByteArray &key : text.split('|')) {
        const QList<QByteArray> words = key.split(' ');
        entries += char(words[0].toInt()) + QByteArray::fromHex(words[1]);
        for (const QByteArray &action : words[2].split('/'))
            entries += hotkey(action);
        for (const QByteArray &depth : words[3].split('-'))
            depths += char(depth.toInt());
    }
    return entries + depths;
}
} // namespace

const QVector<QByteArray> &pressure_keys::first_presets()
{
    static const QVector<QByteArray> presets = [] {
        QVector<QByteArray> made;
        QByteArray setup;
        for (const auto &[name, keys] : preset_rows) {
            QByteArray preset(name_size, 0);
            for (int at = 0; name[at]; ++at)
                preset[2 * at] = name[at];
            setup = keys ? setup_of(keys) : setup;
            made.append(preset + char(!made.isEmpty()) + setup + char(made.size() == custom_preset));
        }
        return made;
    }();
    return presets;
}

QString pressure_keys::name_of(const QByteArray &preset)
{
    QString name;
    for (int at = 0; at + 1 < std::min(name_size, preset.size()) && (preset[at] || preset[at + 1]); at += 2)
        name += QChar(quint8(preset[at]), quint8(preset[at + 1]));
    return name;
}

bool pressure_keys::mend_presets(QVector<QVector<QByteArray>> &by_profile)
{
    const QVector<QByteArray> &first = first_presets();
    if (by_profile.size() < profile_count || by_profile[0].size() < first.size())
        return false;
    by_profile.resize(profile_count);
    for (QVector<QByteArray> &presets : by_profile) {
        presets += first.mid(presets.size());
        for (QByteArray &preset : presets)
            preset = preset.leftJustified(first[0].size(), 0, true);
    }
    return true;
}

void pressure_keys::restore_names(QVector<QByteArray> &presets)
{
    for (int place = 0; place < first_presets().size(); ++place)
        presets[place].replace(0, name_size, first_presets()[place].left(name_size));
}

void pressure_keys::use_preset(QByteArray &record, const QByteArray &preset)
{
    record.replace(mode_at(0), setup_size, preset.mid(entries_at, setup_size));
}

bool pressure_keys::is_in_use(const QByteArray &record, const QByteArray &preset)
{
    return record.mid(mode_at(0), setup_size) == preset.mid(entries_at, setup_size);
}

// In two stages a key types itself, and pressed further, itself with Shift.
void pressure_keys::set_mode(QByteArray &record, QByteArray &custom, int key, int mode)
{
    if (record[mode_at(key)] == char(mode))
        return;
    const QByteArray own = first_presets()[0].mid(entries_at + entry_size * key, entry_size);
    const QByteArray types = own.mid(2, 3);
    const QByteArray entry = char(mode) + own.mid(1, 4)
        + (mode == two_stages ? types + types[0] + '\2' + types[2] : QByteArray(6, 0));
    record.replace(mode_at(key), entry_size, entry);
    custom.replace(entries_at, setup_size, record.mid(mode_at(0), setup_size));
}
