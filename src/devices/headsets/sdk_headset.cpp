#include "devices/headsets/sdk_headset.h"

#include "contracts/monitor_kernel.h"
#include "contracts/volume.h"
#include "devices/headsets/audio_driver_request.h"
#include "devices/headsets/headset_report.h"
#include "foundation/chip_headsets.h"
#include "foundation/log.h"
#include "foundation/product_pairs.h"
#include "foundation/siblings.h"
#include "platform/system_setup.h"

#include <QFileInfo>
#include <QPainter>

#include <span>

using namespace main_setting;
using sdk_i = vexlor_xear_i;

namespace
{
struct setter {
    const char *name, *wireless_name; // in the log
    record_number number;
    void (sdk_i::*set)(int, int, int);
    // A new format interrupts the sound: it is set only when it differs.
    int (sdk_i::*get)(int, int) = nullptr;
};

// In the order of writing. Between the groups stand the bands, the monitor's mute, and the size of the room.
const setter first_setters[] = {
    {"audio brilliant level", "audio_brilliant", brilliance, &sdk_i::set_audio_brilliant},
    {"audio brilliant status", "audio_brilliant_status", brilliance_on, &sdk_i::set_audio_brilliant_status},
    {"ENC status", "ENC_status", noise_cancelling_on, &sdk_i::set_ENC_status},
    {"eq status", "eq_status", eq_on, &sdk_i::set_eq_status},
};
const setter voice_setters[] = {
    {"magic voice status", "magic_voice", voice_on, &sdk_i::set_magic_voice},
    {"magic voice mode", "magic_voice_mode", voice, &sdk_i::set_magic_voice_mode},
};
const setter format_setters[] = {
    {"sample rate", "set_sample_rate", sample_rate, &sdk_i::set_sample_rate, &sdk_i::get_sample_rate},
    {"bit depth", "set_bit_depth", bit_depth, &sdk_i::set_bit_depth, &sdk_i::get_bit_depth},
    {"mic sample rate", "get_mic_sample_rate", mic_sample_rate, &sdk_i::set_mic_sample_rate,
        &sdk_i::get_mic_sample_rate},
    {"surround headphone status", "set_surround_headphone_status", surround_on,
        &sdk_i::set_surround_headphone_status},
    {"surround headphone mode", "set_surround_headphone_mode", surround_mode,
        &sdk_i::set_surround_headphone_mode},
};
const setter clarity_setters[] = {
    {"voice clarity level", "voice_clarity", clarity, &sdk_i::set_voice_clarity},
    {"voice clarity noise suppression level", "voice_clarity_noise_suppression", noise_suppression,
        &sdk_i::set_voice_clarity_noise_suppression},
    {"voice clarity status", "voice_clarity_status", clarity_on, &sdk_i::set_voice_clarity_status},
};

void log_write(int type, const QString &name, const QString &wireless_name)
{
    if (sdk_headset_records::is_wireless(type))
        write_log("HB300:Vexlor xear " + wireless_name + " apply.", false);
    else if (!name.isEmpty())
        log_product(type, "%1 Writing " + name + '.');
}

void write_sound(device_link &device, const audio_sdk &sdk, int type, const QByteArray &record)
{
    if (device.is_leaving())
        return;
    if (!sdk_headset_records::is_wireless(type))
        log_product(type, "%1 prepare apply all settings to headset.");
    const auto write = [&](const setter &one, int value) {
        log_write(type, one.name, one.wireless_name);
        sdk(one.set, value);
        return device.pause(50);
    };
    const auto bring = [&](std::span<const setter> setters) {
        for (const setter &one : setters) {
            const int value = one.number.whole_in(record);
            device.bring(one.name, QByteArray::number(value),
                [&] { return (one.get && sdk(one.get) == value) || write(one, value); });
        }
    };
    bring(first_setters);
    for (int band = 0; band < band_count; ++band) {
        const int gain = eq_bands.band(band).whole_in(record);
        device.bring("band " + QByteArray::number(band), QByteArray::number(gain), [&] {
            log_write(type, {}, "set_eq");
            sdk(&sdk_i::set_eq, band + 1, gain);
            return device.pause(10);
        });
    }
    bring(voice_setters);
    if (is_tobu_orva(type))
        write({"mic monitor mute", "", {}, &sdk_i::set_mic_monitor_mute}, 1);
    bring(format_setters);
    write({"surround headphone room size", "set_surround_headphone_room_size", {},
              &sdk_i::set_surround_headphone_room_size},
        2);
    bring(clarity_setters);
}

const struct {
    int position; // as wave files name it
    const char *sound;
} speakers[] = {{0x001, "L-Front"}, {0x004, "Center"}, {0x002, "R-Front"}, {0x400, "R-Surround"},
    {0x020, "R-BackSurround"}, {0x010, "L-BackSurround"}, {0x200, "L-Surround"}, {0x008, "Subwoofer"}};

QString find_test_sounds(int product_type) // its own, or those of a sibling
{
    const QString folder = global_func_c::get_product_data_path(product_type) + "sound/";
    const int older = get_sibling(product_type);
    return older && !QFileInfo::exists(folder) ? find_test_sounds(older) : folder;
}
} // namespace

sdk_headset_c::sdk_headset_c(int product_type)
    : computer_set_device_c(product_type)
    , device_face(this)
{
    add_fields(product_type, m_fields, *this);
    m_log.firmware = headset_firmware_text;
    on_command(headset_command::start_speaker_test, [this](const QByteArray &) {
        if (m_speaker < 0)
            play_speaker(0);
    });
    on_command(headset_command::stop_speaker_test, [this](const QByteArray &) { stop_speaker_test(); });
    connect(&m_player, &sound_player::finished, this, [this] { on_xear_play_finished(); });
}

sdk_headset_c::~sdk_headset_c()
{
    if (m_speaker >= 0)
        stop_speaker_test();
    if (m_sdk)
        m_sdk.with([this](sdk_i &sdk) { sdk.set_client(nullptr, maker_vendor_id, product_id()); });
}

void sdk_headset_c::join_sdk()
{
    const int type = product_type();
    m_sdk = audio_sdk(type);
    if (!m_sdk)
        return;
    const bool is_tobu = is_tobu_orva(type), is_radio = is_wireless(type);
    const QString family = is_radio ? "HB300" : "Tobu Orva";
    write_log(family + " prepare to initial vexlor_xear object, PID = " + QString::number(product_id(), 16));
    const QByteArray block = QByteArray(is_tobu ? "\x01\x41\x43" : "").leftJustified(16, 0);
    m_sdk.with([this](sdk_i &sdk) { sdk.set_client(this, maker_vendor_id, product_id()); });
    m_sdk(
        &sdk_i::set_device_profile, 1, is_radio ? 0xFF00 : 12, is_radio ? -1 : 3, is_tobu, block.constData());
    m_sdk.with([](sdk_i &sdk) { sdk.start(); });
    write_log(family + "' prepare to initial's vexlor_xear is ready");
}

void sdk_headset_c::check_driver()
{
    system_setup system;
    const auto installed = [this] {
        return QVersionNumber::fromString(QString::fromUtf16(m_sdk(&sdk_i::get_driver_version)));
    };
    check_and_request_install_CMedia_driver(product_type(),
        m_sdk ? is_driver_up_to_date(product_type(), installed(), system) : CR_NO_SDK, system);
}

bool sdk_headset_c::has_module()
{
    if (QFileInfo::exists(global_func_c::get_product_data_path(product_type()) + "version.ini"))
        return true;
    write_log(is_wireless(product_type()) ? "Can't find HB300 module." : "Can't find Tobu Orva module.");
    return false;
}

void sdk_headset_c::on_firmware_told(const std::optional<fw_info_t> &told)
{
    end_check(m_firmware.judge(told) && has_module());
}

void sdk_headset_c::read_device_info()
{
    if (!m_sdk) {
        join_sdk();
        check_driver();
    }
    write_log("Prepare to load headset setting : " + settings_path(), false);
    load_settings();
    write_log("Load headset setting finish", false);
    write_changes();
}

void sdk_headset_c::write_changes()
{
    const int volume = std::clamp(number(mic_volume), 0, 100);
    if (auto *desktop = query<volume_control_i>(kernel());
        desktop && std::exchange(m_mic_volume, volume) != volume) {
        log_write(product_type(), "microphone volume", "mic_vol");
        desktop->set_volume(VT_MICROPHONE, volume);
    }
    if (!m_sdk)
        return write_log("Vexlor xear didn't exist, apply process will abort.");
    m_worker.run([sdk = m_sdk, type = product_type(), record = setting()](device_link &device) {
        device.bring("sound", record.left(effect.at), [&] {
            write_sound(device, sdk, type, record);
            return true;
        });
    });
}

void sdk_headset_c::play_speaker(int index)
{
    m_speaker = index >= 0 && index < std::ssize(speakers) ? index : -1;
    if (m_speaker < 0)
        return send_to_gui(headset_command::speaker_test_over, {});
    const auto &[position, sound] = speakers[index];
    const QString file = find_test_sounds(get_settings_owner(product_type())) + sound + ".wav";
    if (!m_sdk)
        return m_player.play(file, 100, position);
    m_sdk.with([](sdk_i &sdk) { sdk.stop_test_sound(); });
    m_sdk(&sdk_i::play_test_sound, position, wide(file));
}

void sdk_headset_c::stop_speaker_test()
{
    m_speaker = -1;
    m_player.stop();
    if (m_sdk)
        m_sdk.with([](sdk_i &sdk) { sdk.stop_test_sound(); });
}

void sdk_headset_c::on_xear_play_finished()
{
    QMetaObject::invokeMethod(
        this, [this] { play_speaker(m_speaker < 0 ? -1 : m_speaker + 1); }, Qt::QueuedConnection);
}

void sdk_headset_c::on_xear_surround_changed()
{
    const auto follow = [this] {
        const quint8 is_on = quint8(m_sdk(&sdk_i::get_surround_headphone_status));
        surround_on.put(m_settings[current_profile()], is_on);
        m_worker.run([is_on, sound = setting().left(effect.at)](device_link &device) {
            device.follow("surround headphone status", QByteArray::number(is_on));
            device.follow("sound", sound);
        });
        send_to_gui(headset_command::surround_changed, write_all(is_on));
        save_settings();
    };
    QMetaObject::invokeMethod(this, follow, Qt::QueuedConnection);
}

void sdk_headset_c::write_xear_log(const char16_t *text)
{
    write_log("Xear log : " + QString::fromUtf16(text), false);
}

QColor sdk_headset_c::color() const
{
    return {number(red), number({red.at + 1}), number({red.at + 2}), number(alpha)};
}

QVector<QColor> sdk_headset_c::cycle_stops() const
{
    QVector<QColor> stops;
    for (int at = cycle_colors.at; at < setting().size(); at += 4) {
        const auto channel = [&](int index) {
            return number({at + index}) * number(brightness) * number({at + 3}) / (255 * 255);
        };
        stops += QColor(channel(0), channel(1), channel(2));
    }
    return stops;
}

QByteArray sdk_headset_c::rgb(const QColor &color)
{
    return QByteArray(1, char(color.red())) + char(color.green()) + char(color.blue());
}

QByteArray sdk_headset_c::gradient_table(const QVector<QColor> &stops)
{
    QImage line(128, 1, QImage::Format_RGB32);
    QLinearGradient gradient(0, 0, line.width(), 0);
    for (int stop = 0; stop < stops.size(); ++stop)
        gradient.setColorAt(stop / (stops.size() - 1.0), stops[stop]);
    QPainter(&line).fillRect(line.rect(), gradient);
    QByteArray table;
    for (int step = 0; step < line.width(); ++step)
        table += rgb(line.pixelColor(step, 0));
    return table;
}
