#pragma once

#include "contracts/monitor_device.h"
#include "devices/base/device_worker.h"
#include "devices/base/firmware_check.h"
#include "devices/base/life_cycle_log.h"
#include "foundation/listener.h"

#include <QObject>

// Brings a device from its arrival to the moment when it is ready, and lets it go: its interfaces are opened,
// its firmware is asked for, it may have to reset itself, and then it is read. What others want of it
// meanwhile waits.
//
// All of this belongs to the main thread and returns at once; the device is reached only in jobs of the
// worker.
class started_device_c : public QObject, public monitor_device_i, public listener_i
{
    Q_OBJECT
public:
    explicit started_device_c(int product_type);
    ~started_device_c() override;

    void *query_interface(const guid &id) final;
    void release() final { delete this; }
    void on_mgr_released(listener_mgr_i *) override { m_kernel = nullptr; }

    void set_device_path(const QString &path) override;
    QString device_path() override { return m_path; }
    bool is_firmware_version_ok() override { return m_firmware.is_told(); }
    void init(monitor_kernel_i *kernel) override;
    bool is_reading_device_info() override { return m_stage == stage::reading; }
    monitor_kernel_i *kernel() override { return m_kernel; }
    int product_type() override { return m_product_type; }
    quint16 vendor_id() override { return maker_vendor_id; }
    quint16 product_id() override;
    quint8 hid_set_feature(const void *report, int length, int delay) override;
    bool hid_get_feature(void *report, int length) override;
    int mcu_version() override { return m_firmware.info().mcu_ver; }
    int dfu_version() override { return m_firmware.info().dfu_ver; }
    void stop_filter_thread() final;
    void stop_macro_thread() override;

    // For the family and its members.
    device_worker &worker() { return m_worker; }
    firmware_check &firmware() { return m_firmware; }
    QString settings_path() const;
    bool is_ready() const { return m_stage == stage::ready; }
    void add_face(const guid &id, void *face) { m_faces.emplace_back(id, face); } // see device_face.h

    void start_first_read();
    bool has_read_all() const { return m_has_read_all; } // otherwise what is missing is unknown
    void wait_for_unit(); // the receiver is there, its device is not: the stored settings are shown

signals:
    void became_ready(); // after each first read
    void leaving();

protected:
    // Step by step. Where the base has a part in a step, the family calls it.
    virtual bool start_auto_reset(); // after a firmware update; false when the family has none
    virtual void on_firmware_told(const std::optional<fw_info_t> &told); // ends in end_check
    virtual void start_listening() { } // to the input that the family hears: see listen
    virtual void start_serving() { start_first_read(); } // or a wireless link decides when
    virtual void read_device_info() { } // jobs whose results go into the members; see note_unread
    virtual void after_read_device_info() { } // the device is ready
    virtual void tell_first_state() { } // to the configuration program
    virtual void on_hid_report(const QByteArray &) { }
    virtual void load_settings() = 0;
    virtual device_worker::job farewell() { return {}; } // the last words to a device that stays connected

    void end_check(bool is_served);
    bool end_auto_reset(); // false when there is none
    void listen(int only_id = -1); // reports of the input collection go to on_hid_report
    device_link::report_handler input_handler(); // the same for a collection that the family opens itself

    void when_started(std::function<void()> command);
    bool is_away() const { return m_stage == stage::away; } // the unit of this receiver, and was never read

    // A device that is silent for longer will not answer any more.
    static constexpr int reset_limit = 60000; // ms

    bool m_has_read_all = false; // or knows it from elsewhere
    bool m_is_open = false; // known when the firmware is
    QVector<int> m_due_resets; // after updates, not done before this start: its own and its rival's

    device_worker m_worker;
    life_cycle_log m_log;
    firmware_check m_firmware{*this, m_log};

private:
    enum class stage { checking, away, reading, ready, refused };

    void find_path();
    void ask_for_firmware();
    void serve_when_possible();
    void read(int tries);
    void end_first_read();
    void run_waiting_commands();

    const int m_product_type;
    monitor_kernel_i *m_kernel = nullptr;
    QString m_path;
    std::vector<std::pair<guid, void *>> m_faces;
    stage m_stage = stage::checking;
    int m_reads = 0; // begun
    bool m_is_accepted = false; // its firmware
    bool m_is_auto_resetting = false;
    std::vector<std::function<void()>> m_waiting; // what came while the device was starting
};
