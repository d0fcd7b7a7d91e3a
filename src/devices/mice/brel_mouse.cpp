#include "devices/mice/brel_mouse.h"

#include "contracts/ipc.h"
#include "persistence/record.h"
#include "products/mice/button_plate.h"

#include <QRandomGenerator>
#include <QtEndian>

namespace
{
using button_plate::id_at, button_plate::name_at, button_plate::name_size, button_plate::positions_at;
constexpr int compared_name = 3; // characters

quint16 id_of(const QByteArray &plate)
{
    return qFromLittleEndian<quint16>(plate.constData() + id_at);
}

void set_id(QByteArray &plate, quint16 id)
{
    qToLittleEndian(id, plate.data() + id_at);
}

bool is_same_plate(const QByteArray &one, const QByteArray &other)
{
    const auto name = [](const QByteArray &plate) {
        return read_text(plate.constData() + name_at, name_size).left(compared_name);
    };
    return name(one) == name(other) && one.mid(positions_at) == other.mid(positions_at);
}

const QByteArray *find_id(const QVector<QByteArray> &library, quint16 id)
{
    const auto found = std::find_if(
        library.begin(), library.end(), [id](const QByteArray &plate) { return id_of(plate) == id; });
    return found == library.end() ? nullptr : found;
}

const QByteArray *find_plate(const QVector<QByteArray> &library, const QByteArray &wanted)
{
    const auto found = std::find_if(library.begin(), library.end(),
        [&wanted](const QByteArray &plate) { return is_same_plate(plate, wanted); });
    return found == library.end() ? nullptr : found;
}

quint16 make_id(const QVector<QByteArray> &library)
{
    constexpr int ids = 32768;
    quint16 id = 0;
    do
        id = quint16(QRandomGenerator::global()->bounded(ids));
    while (find_id(library, id) && library.size() < ids);
    return id;
}
} // namespace

brel_mouse_c::brel_mouse_c(const mouse_model &model)
    : block_mouse_c(model)
{
    on_command(CSC_LMZ_HRX_PROCESS, [this](const QByteArray &data) {
        if (qint32 step = 0; read_all(data, step))
            calibrate(step);
    });
}

void brel_mouse_c::read_device_info()
{
    block_mouse_c::read_device_info();
    m_worker.run(
        [](device_link &device) {
            QByteArray status("\x0E\x03\x00", 3);
            device.get_feature(status);
            return (quint8(status[2]) >> 4) == 0;
        },
        [this](bool is_active) { m_is_active = is_active; });
}

// --- plates of side buttons ---

void brel_mouse_c::load_settings()
{
    block_mouse_c::load_settings();
    if (!is_ready()) // and will not be: the firmware is another one
        return;
    load_library();
    for (int profile = 0; profile < m_side_buttons.size(); ++profile)
        join_library(m_side_buttons[profile], profile);
}

// Earlier versions kept the library under another name, with numbers that could be there twice.
void brel_mouse_c::load_library()
{
    constexpr const char *library_key = "SideButtonEx";
    constexpr const char *old_key = "SideButton";
    constexpr const char *default_key = "DefSideButton"; // whether the delivered plates are still missing

    settings_file file(settings_path());
    QVector<QByteArray> old_library;
    const bool is_old = file.read(old_key, old_library) && !old_library.isEmpty();
    bool wants_defaults = true;
    file.read(default_key, wants_defaults);
    if (is_old) {
        m_side_button_library.clear();
        for (QByteArray plate : old_library) {
            plate = plate.leftJustified(m_model.side_buttons.size, 0, true);
            set_id(plate, make_id(m_side_button_library));
            m_side_button_library.append(plate);
        }
        file.set_plain_value(old_key, {});
    }
    if (wants_defaults) {
        add_default_plates();
        file.write(default_key, false);
    }
    if (is_old || wants_defaults)
        file.write(library_key, m_side_button_library);
    file.save_later();
}

void brel_mouse_c::add_default_plates()
{
    QSettings plates(get_default_file("BrelDefaultButtons.dat"), QSettings::IniFormat);
    for (const QString &name : plates.childGroups()) {
        bool is_plate = false;
        const quint32 setting = plates.value(name + "/SETTING").toString().toUInt(&is_plate, 16);
        if (!is_plate)
            continue;
        QByteArray plate = m_model.side_buttons.empty();
        write_text(plate.data() + name_at, name_size, cut_text(name, name_size));
        set_id(plate, quint16(plates.value(name + "/ID").toUInt()));
        qToLittleEndian(quint16(setting), plate.data() + positions_at);
        plate[positions_at + 2] = char(setting >> 16);
        m_side_button_library.append(plate);
    }
}

// The plate of a profile carries the number under which the library knows it. One that is not there joins it.
void brel_mouse_c::join_library(QByteArray &plate, int profile)
{
    if (plate == m_model.side_buttons.empty(profile)) // the mouse has not told it
        return;
    const QByteArray *same_id = find_id(m_side_button_library, id_of(plate));
    const QByteArray *same_plate = find_plate(m_side_button_library, plate);
    if (same_plate && same_plate == same_id)
        return;
    if (same_plate || same_id) {
        set_id(plate, same_plate ? id_of(*same_plate) : make_id(m_side_button_library));
        m_worker.run([&block = m_model.side_buttons, profile, plate](
                         device_link &device) { device.write_record(block, profile, plate); });
    }
    if (!same_plate && (same_id || profile < m_profile.count))
        m_side_button_library.append(plate);
}

// --- calibration ---

// The settings of an apply bring an old calibration along.
bool brel_mouse_c::read_state(record_reader &in)
{
    const QByteArray calibration = m_extra;
    const bool is_read = block_mouse_c::read_state(in);
    m_extra = calibration;
    return is_read;
}

void brel_mouse_c::calibrate(int step)
{
    constexpr quint8 same = 0xFF; // leaves it as it is
    constexpr quint8 on = 1;
    constexpr int distance_at = 2;
    constexpr int calibration_at = 3;
    static const struct {
        quint8 distance; // 0 to 3
        quint8 calibration;
        quint8 stage; // of the calibration
    } steps[] = {{same, on, 1}, {same, on, 2}, {same, on, 3}, {same, on, 4}, {same, 0, 0}, {0, same, 0},
        {3, same, 0}, {2, same, 0}, {1, same, 0}, {0, 0, 0}};
    constexpr int calibrated = 2; // the step with which the calibration counts as on
    constexpr int all_off = 9;

    if (step < 0 || step >= int(std::size(steps)))
        return;
    const auto &[distance, calibration, stage] = steps[step];
    if (distance != same)
        m_extra[distance_at] = char(distance);
    if (calibration == 0 || step == calibrated)
        m_extra[calibration_at] = char(calibration);
    const char report[] = {15, 6, char(distance), char(calibration), 0, char(stage)};
    m_worker.run([report = step == all_off ? m_extra : QByteArray(report, sizeof report)](
                     device_link &device) { device.set_feature(report); });
}
