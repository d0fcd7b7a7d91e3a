#include "devices/mice/radio_session.h"

#include "devices/mice/radio_reader.h"
#include "foundation/log.h"

namespace
{
constexpr int linked = 2; // what a receiver says of its mouse

void log_read(const char *step)
{
    write_log(QString("vask_xp_air_base_device_c::read_device_info") + step);
}
} // namespace

radio_session::radio_session(const radio_model &model, int product_type)
    : m_model(model)
    , m_is_receiver(product_type == model.receiver)
    , m_library(model, product_type)
    , m_writer(m_library, model)
{
}

bool radio_session::load_radio_library()
{
    const bool is_loaded = m_library.load_radio_library();
    m_is_announced = m_library.byte("OnDeviceConnected"); // or it answers no question about the device
    return is_loaded;
}

bool radio_session::reach_mouse(const radio_listener &listener)
{
    if (m_is_receiver && m_library.call("GetDeviceStatus") != linked) {
        m_is_announced = false; // a mouse that comes later is announced then
        return false;
    }
    if (m_is_initialized)
        return true;
    if (!m_is_announced)
        m_is_announced = m_library.byte("OnDeviceConnected");
    if (!m_is_announced)
        return false;
    m_is_initialized = m_library.byte("InitializeDevice");
    if (m_is_initialized)
        m_library.listen(listener);
    else
        write_log("Nordic dll initialize device failed!!");
    return m_is_initialized;
}

// Few calls tell that they have failed, so the mouse is asked afterwards.
bool radio_session::is_answering() const
{
    return m_is_receiver ? m_library.call("GetDeviceStatus") == linked : m_library.byte("GetProfileCount");
}

std::optional<radio_session::contents> radio_session::read_device_info(
    device_link &device, contents state, bool is_stored)
{
    m_writer.forget();
    state.profiles.count = std::min<quint8>(m_library.byte("GetProfileCount"), profile_count);
    const auto current = m_library.ask<quint8>("GetCurrentProfile");
    const auto own_marker =
        m_model.is_kept_on_computer ? m_library.ask<quint16>("GetCheckRestOnSetting") : no_marker;
    if (!state.profiles.count || !current || !own_marker)
        return {};
    state.profiles.current = *current < state.profiles.count ? *current : 0;

    if (m_model.is_kept_on_computer && is_stored && (own_marker != no_marker || state.marker != no_marker))
        push_mouse_data(device, state, *own_marker);
    else if (!read_mouse_data(device, state))
        return {};
    read_radio_common(m_library, state.records);
    if (!is_answering())
        return {};
    if (m_model.is_kept_on_computer)
        log_read("() Finish");
    m_writer.assume(state.records, state.profiles);
    return state;
}

bool radio_session::read_mouse_data(device_link &device, contents &read)
{
    if (m_model.is_kept_on_computer) {
        log_read(" read mouse data");
        if (!m_library.byte("GetDeviceAllData")) {
            write_log("m_GetDeviceAllData_fp failed!!");
            return false;
        }
    }
    read.marker = no_marker;
    for (int profile = 0; profile < read.profiles.count; ++profile)
        if (!read_radio_profile(m_library, m_model, read.records, profile))
            device.note_unread();
    if (m_model.is_kept_on_computer)
        log_read(" read mouse data finish 2");
    return true;
}

void radio_session::push_mouse_data(device_link &device, const contents &stored, quint16 own_marker)
{
    log_read(" apply mouse data");
    m_library.call("SetBatchEnable", true);
    m_writer.apply_mouse_data(device, stored.records, stored.profiles.count);
    if (own_marker != stored.marker && !device.is_leaving()) {
        log_read(" apply mouse data APPLY");
        m_library.call("Apply");
        m_library.call("SetCheckRestOnSetting", stored.marker);
    }
    m_library.call("SetBatchEnable", false);
    log_read(" apply mouse data finish");
}

bool radio_session::write_changes(device_link &device, const contents &wanted)
{
    if (m_is_receiver && !is_answering())
        return false;
    if (!m_writer.write_changes(device, wanted.records, wanted.profiles) || device.is_leaving()
        || !is_answering()) {
        m_writer.forget();
        return false;
    }
    if (m_model.is_kept_on_computer)
        m_library.call("SetCheckRestOnSetting", wanted.marker);
    return true;
}

bool radio_session::switch_profile(int profile)
{
    const bool has_heard = m_library.byte("SetCurrentProfile", profile);
    if (has_heard)
        m_writer.follow_profile(profile);
    return has_heard;
}

void radio_session::adjust_dpi(int profile, int dpi, bool stays)
{
    if (!m_library.byte("SetSlightlyAdjustDPIValue", profile, dpi, stays))
        write_log(QString("m_SetSlightlyAdjustDPIValue_fp return failed, DPI = %1").arg(dpi), false);
    if (stays)
        m_library.call("SaveTemporaryLighting");
}
