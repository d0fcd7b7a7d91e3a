#pragma once

#include "devices/base/mouse_device.h"
#include "devices/base/numbered_reports.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "simulated/simulated_device.h"

#include <QThread>

// A mouse that keeps one record for each of five profiles, as hardware and as device object.
constexpr report_block mouse_settings = {
    .report = 6, .size = 35, .sum_at = 33, .selector = 0x80, .profile_at = 2};

inline simulated_model mouse_model(int product_type, quint16 product)
{
    constexpr auto feature = report_kind::feature;
    return {.name = "mouse",
        .type = product_type,
        .interfaces = {{{0x000A, 0, {{report_kind::input, 3, 5}}}},
            {{0x000B, 0,
                {{feature, 4, 3}, {feature, 5, 4}, {feature, 6, 35}, {feature, 9, 8}, {feature, 14, 3},
                    {feature, 16, 16}}}}},
        .ids = {maker_vendor_id, product}};
}

class simulated_block_mouse final : public simulated_device
{
public:
    explicit simulated_block_mouse(int product_type)
        : simulated_device(mouse_model(product_type, global_func_c::get_pid(product_type)))
    {
        for (int profile = 0; profile < 5; ++profile) {
            QByteArray settings(35, char(profile));
            m_settings.append(mouse_settings.sealed(settings, profile));
        }
    }
    ~simulated_block_mouse() override { unplug(); }

    std::atomic<char> firmware = 105; // the version that the suite expects
    std::atomic<int> unreadable = 0; // a report that the mouse does not give

    QByteArray settings(int profile) const
    {
        const auto lock = this->lock();
        return m_settings[profile];
    }
    int written(quint8 report) const { return simulated_device::written(report).size(); }
    void report(quint8 function, quint8 value, quint8 state = 0)
    {
        const char bytes[] = {3, 5, char(function), char(value), char(state)};
        send(QByteArray(bytes, sizeof bytes));
    }

protected:
    bool on_set_feature(int, const QByteArray &report) override
    {
        const device_mood mood = next_mood();
        m_status = mood == device_mood::busy ? 3 : mood == device_mood::failed ? 2 : 1;
        if (report[0] == 4)
            m_selected = report[1];
        if (report[0] == 6 && m_status == 1)
            m_settings[report[2]] = report;
        return true;
    }
    QByteArray on_get_feature(int, quint8 id, int) override
    {
        if (id == unreadable)
            return {};
        switch (id) {
        case 4:
            return QByteArray(1, 4) + char(m_status) + char(0);
        case 5:
            return QByteArray("\5\4\1\5", 4);
        case 6:
            return m_settings[m_selected];
        case 9:
            return (QByteArray("\x09\x08") + firmware + char(2)).leftJustified(8, 0);
        default:
            return QByteArray(1, char(id)).leftJustified(16, 0);
        }
    }

private:
    QVector<QByteArray> m_settings;
    int m_selected = 0;
    int m_status = 1;
};

class block_mouse_device final : public mouse_device_c
{
public:
    explicit block_mouse_device(int product_type)
        : mouse_device_c(product_type)
    {
        m_fields.add(m_settings);
    }

    using monitor_device_c::m_button_timers;
    using monitor_device_c::m_game_file_names;
    using monitor_device_c::m_main_sub_data;
    using monitor_device_c::m_profile_datas;
    using monitor_device_c::m_quick_launches;
    using monitor_device_c::m_worker;
    QVector<QByteArray> m_settings = mouse_settings.empty_set();
    QVector<int> stages;

    QByteArray state_with(int profile, int at, char value) const // as the configuration program sends it back
    {
        QVector<QByteArray> changed = m_settings;
        changed[profile][at] = value;
        const QByteArray bytes = m_fields.write();
        return bytes.left(bytes.size() - write_all(m_settings).size()) + write_all(changed, qint32(0));
    }

protected:
    void read_device_info() override
    {
        m_profile_report.read();
        m_worker.run(
            [read = m_settings](device_link &device) mutable {
                for (int profile = 0; profile < read.size(); ++profile)
                    device.read_record(mouse_settings, profile, read[profile]);
                return read;
            },
            [this](const QVector<QByteArray> &read) { m_settings = read; });
    }
    void after_read_device_info() override
    {
        load_settings();
        m_driver.activate(true);
    }
    void start_listening() override { listen(function_report::id); }
    void write_changes() override
    {
        m_profile_report.write();
        write_records(m_worker, records());
    }
    void follow_profile(bool from_device) override { m_profile_report.follow_switch(from_device); }
    void assume_factory_state() override { assume_records(m_worker, records()); }
    device_record_list records() const
    {
        device_record_list records;
        for (int profile = 0; profile < m_settings.size(); ++profile)
            records.push_back({mouse_settings, profile, m_settings[profile]});
        return records;
    }
    bool set_dpi_stage(int stage) override
    {
        stages.append(stage);
        return mouse_device_c::set_dpi_stage(stage);
    }
    int get_current_dpi(int) override { return 800; }
    int get_dpi(int, int stage) override { return 400 * (stage + 1); }

    profile_report m_profile_report{*this};
    driver_status m_driver{*this, 14};
};
