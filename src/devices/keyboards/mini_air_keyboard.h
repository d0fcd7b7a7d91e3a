#pragma once

#include "devices/keyboards/mini_air_keys.h"
#include "devices/keyboards/mini_air_power.h"
#include "devices/keyboards/mini_air_transfer.h"
#include "devices/keyboards/newer_keyboard.h"
#include "foundation/product_pairs.h"
#include "foundation/siblings.h"

// The Kaldor2 Mini Air, on its cable or behind its receiver; mini_air_commands.h tells how it is spoken to.
// By itself it sends
//
//     09 0A 88 <what has happened> <five values>
//     0C .. <S, T or U: a smart function> <its state>
//
// and the function reports of the wired keyboards.
class mini_air_keyboard_c final : public newer_keyboard_c, mini_air_records
{
public:
    explicit mini_air_keyboard_c(int product_type);

    void activate_driver_status(bool active) override;
    void on_recviving_flipshift(char key_state) override { m_own_keys.hold_flip_shift(key_state == 0); }
    void on_recviving_flipshift_lock_unlock(char value) override;

private:
    // The reset after an update waits for the first read: the keyboard may be away.
    bool start_auto_reset() override { return false; }
    void on_firmware_told(const std::optional<fw_info_t> &told) override;
    void start_listening() override { listen(); }
    void start_serving() override { m_power.start(); }
    void read_device_info() override;
    void after_read_device_info() override;
    void load_settings() override;
    bool read_state(record_reader &in) override;
    void write_changes() override;
    void follow_profile(bool from_device) override;
    void send_reset() override;
    bool read_reset_state(record_reader &in) override;
    void assume_factory_state() override { complete_reset(); }
    void on_hid_report(const QByteArray &report) override;
    device_worker::job farewell() override;

    bool is_receiver() { return is_like(product_type(), {product::kaldor2_mini_air_dongle}); }
    int receiver() { return is_receiver() ? product_type() : get_partner(product_type()); }
    int keyboard() { return get_partner(receiver()); }

    void judge_partner(std::optional<int> version);
    void announce(bool active);
    void wake_up();
    void pair();

    void take_defaults();
    void settle_records();
    std::vector<mini_air::setting> settings() const { return mini_air::list_settings(*this, m_profile); }
    void mark_changes_since(const std::vector<mini_air::setting> &before);
    void reset_after_update();
    void complete_reset();

    void on_notification(const function_report &report);
    key_place place_of(int wire, int layer) const override;
    orva_device_listener_c &light_input() override { return m_light.input(); }
    void on_brightness_report(quint8 level, bool is_up) override { m_light.take_brightness(level, is_up); }
    void on_effect_report(quint8 effect, quint8 theme) override;

    QVector<qint32> m_unwritten; // places of settings that the keyboard has not got yet
    int m_writings = 0; // under way
    std::optional<std::vector<mini_air::setting>> m_before_reset;
    QVector<quint8> m_own_themes = QVector<quint8>(profile_count); // of the fully lit mode
    quint16 m_check_code = 0;
    quint16 m_has_settings = 0;

    mini_air_power m_power{*this, *this, [this] { wake_up(); }};
    mini_air_light m_light{*this, *this, [this] { return m_power.is_linked(); }};
    mini_air_keys m_own_keys{*this, *this, m_keys, m_light};
};
