#pragma once

#include "fwflash/dialog/inspection.h"
#include "fwflash/dialog/update_thread.h"

#include <QTimer>
#include <QWidget>

class cable_watch;
class CProgress;
class CUpdateProgressDialog;
class device_watcher;
class update_message;

// The module as its host sees it. It leads one device after the other from being chosen to its result;
// whatever takes time runs on the update thread.
class Q_DECL_EXPORT CFwflash final : public QWidget, public fwflash_i
{
public:
    explicit CFwflash(QWidget *caller);
    ~CFwflash() override;

    void set_language(int language) override;
    void set_pid(quint16 vendor, quint16 product, quint16 product_type, bool direct) override;
    void set_mode(quint8 mode) override;
    QWidget *get_widget() override { return this; }

    int get_language() const { return m_language; }
    quint8 get_mode() const { return m_mode; }
    QWidget *get_caller() const { return m_caller; }
    CProgress *get_progress_bar() const;

    // What the description of the chosen device says to the production line.
    bool get_factory() const { return m_device.is_factory(); }
    QString get_number() const { return m_device.factory_number(); }
    QString get_material() const { return m_device.factory_material(); }
    void set_factory(bool is_factory) { set_description("Main/factory", is_factory); }
    void set_number(const QString &number) { set_description("Main/number", number); }
    void set_material(const QString &material) { set_description("Main/material", material); }

    // What the host is told.
    void start_fwflash();
    void finish_fwflash();
    void hide_fwflash();
    void connect_vid_pid(const QVector<quint16> &vendors, const QVector<quint16> &products);

    static void load_resource_dll();
    void init_language(); // the user's
    void language_translator();
    void retranslate_ui(); // texts and fonts change together
    void set_font() { retranslate_ui(); }

private:
    void set_description(const QString &key, const QVariant &value);
    void choose(const std::function<update_target()> &find, bool direct = true, bool may_burn = false);
    void choose_again();
    void take(const inspection &device, bool is_requested);
    void look_for_end(); // of an update by another program

    void watch_chosen_device();
    void watch_devices();
    void scan_devices();
    void take_devices(const QMap<QString, update_target> &devices);

    void start_update();
    void run_update(const inspection &device);
    void watch_cable(int type);
    void finish_update(const inspection &device, update_outcome outcome);
    void show_result(int type, update_outcome outcome);
    void tell_result(int type, bool success);
    void on_result_closed();
    void reset();

    void count_wait(int change);
    void tell_caller(int event, const QVariant &payload);

    QWidget *const m_caller;
    CUpdateProgressDialog *m_dialog;
    device_watcher *m_watcher = nullptr;
    QTimer m_next_look;
    std::unique_ptr<cable_watch> m_cable; // during an update

    int m_language = 0;
    fwflash_mode m_mode = FWFLASH_IN_GUI;
    inspection m_device; // the chosen one
    QMap<QString, update_target> m_listed;
    bool m_has_own_choice = true; // the host has not named a device
    bool m_is_updating = false; // until the user has seen the result
    int m_told_type = 0; // of the update that the host hears about, and its result
    bool m_told_success = false;
    int m_waits = 0;
    CUpdateThread m_thread; // the last, so that it ends first
};
