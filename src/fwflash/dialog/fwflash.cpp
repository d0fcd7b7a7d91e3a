#include "fwflash/dialog/fwflash.h"

#include "foundation/custom_event.h"
#include "foundation/language.h"
#include "foundation/ui_text.h"
#include "fwflash/dialog/cable_watch.h"
#include "fwflash/dialog/module_texts.h"
#include "fwflash/dialog/start_checks.h"
#include "fwflash/dialog/update_dialog.h"
#include "fwflash/dialog/update_message.h"
#include "fwflash/updaters/device_reset.h"
#include "persistence/stream.h"
#include "platform/device_watcher.h"

#include <QCoreApplication>
#include <QLibrary>
#include <QVBoxLayout>

// Another device's page may be open by now, so the names come first.
static QString describe(int type, update_outcome outcome)
{
    QString names = global_func_c::get_disp_name(type);
    if (const std::optional<device_pair> pair = find_pair(type))
        names += ", " + global_func_c::get_disp_name(pair->partner_of(type).type);
    if (outcome == update_outcome::done)
        return names + '\n' + in_accent(get_ui_text(text::successful)) + '\n' + get_ui_text(text::plug_again);
    if (outcome == update_outcome::refused)
        return get_ui_text(text::other_update_runs);
    if (outcome == update_outcome::switched_on)
        return get_ui_text(text::switch_mouse_off).arg(in_accent(SUPPORT_MAIL));
    return QString("%1\n<span style=\"color:#ff0000;\">%2</span>\n%3")
        .arg(names, get_ui_text(outcome == update_outcome::bad_files ? text::files_damaged : text::failed),
            get_ui_text(text::ask_support).arg(in_accent(SHOP_HOST "/support")));
}

CFwflash::CFwflash(QWidget *caller)
    : m_caller(caller)
    , m_dialog(new CUpdateProgressDialog)
{
    (new QVBoxLayout(this))->setMargin(0);
    layout()->addWidget(m_dialog);
    connect(m_dialog, &CUpdateProgressDialog::update_wanted, this, &CFwflash::start_update);
    connect(m_dialog, &CUpdateProgressDialog::reset_wanted, this, &CFwflash::reset);
    connect(m_dialog, &CUpdateProgressDialog::close_wanted, this, &CFwflash::hide_fwflash);
    connect(m_dialog, &CUpdateProgressDialog::product_chosen, this, &CFwflash::choose_again);
    connect(&m_next_look, &QTimer::timeout, this, &CFwflash::look_for_end);
    init_language();
}

CFwflash::~CFwflash() = default;

void CFwflash::load_resource_dll()
{
    const QString pictures = global_func_c::get_dll_path("fwflash_resource", product::suite);
    if (!QLibrary(pictures).load())
        write_log(pictures + " load failed!");
}

void CFwflash::init_language()
{
    set_language(read_language_setting());
}

void CFwflash::set_language(int language)
{
    m_language = language;
    language_translator();
}

void CFwflash::language_translator()
{
    set_module_language(m_language);
    retranslate_ui();
}

void CFwflash::retranslate_ui()
{
    m_dialog->apply_language(m_language);
}

void CFwflash::set_mode(quint8 mode)
{
    m_mode = fwflash_mode(mode);
    m_dialog->set_mode(m_mode);
    if (m_mode != FWFLASH_IN_GUI)
        call_after(1000, this, [this] { watch_devices(); });
    else
        watch_chosen_device();
}

CProgress *CFwflash::get_progress_bar() const
{
    return m_dialog->get_progress_bar();
}

void CFwflash::set_description(const QString &key, const QVariant &value)
{
    m_device.files.set_value(key, value);
    m_dialog->show_device(m_device);
}

// Which device

void CFwflash::set_pid(quint16 vendor, quint16 product, quint16 product_type, bool direct)
{
    write_log(QString("CFwflash::set_pid, VID = %1, PID = %2, type = %3")
                  .arg(vendor)
                  .arg(product)
                  .arg(product_type));
    if (m_is_updating)
        write_log(QString("Still updating, target:%1.").arg(m_device.target.type));
    m_has_own_choice = false;
    m_dialog->hide_product_list();
    choose(
        [=] {
            return choose_target({vendor, product}, product_type);
        },
        direct, m_mode != FWFLASH_IN_INSTALLER);
}

void CFwflash::choose(const std::function<update_target()> &find, bool direct, bool may_burn)
{
    count_wait(+1);
    m_thread.run(
        [=, mode = m_mode] {
            const inspection device = inspect(find(), direct, mode);
            return std::pair(device,
                may_burn && device.verdict == inspection::updatable && take_auto_burn_request(device.target));
        },
        [this](const std::pair<inspection, bool> &found) {
            count_wait(-1);
            take(found.first, found.second);
        });
}

void CFwflash::choose_again()
{
    if (m_has_own_choice)
        return choose([target = m_listed.value(m_dialog->chosen_product())] { return target; });
    choose([target = m_device.target] { return find_again(target); });
}

void CFwflash::take(const inspection &device, bool is_requested)
{
    m_device = device;
    if (m_mode != FWFLASH_IN_INSTALLER) {
        m_dialog->show_device(device);
        if (device.verdict == inspection::being_updated)
            m_next_look.start(real_ms(1000));
        else
            m_next_look.stop();
        if (is_requested)
            start_update();
        return;
    }
    const fw_info_t &held = device.version;
    if (device.files.is_described())
        tell_caller(CE_FIRMWARE_INFO,
            QVariant::fromValue(Firmware_Info{
                device.files.version_text(), held.mcu_ver, held.dfu_ver, held.language_region}));
    if (device.is_due())
        run_update(device);
    else
        tell_result(device.target.type, false);
}

void CFwflash::look_for_end()
{
    if (is_product_under_updating(m_device.target.type))
        return;
    m_next_look.stop();
    choose_again();
}

// The host shows a headset in place of its receiver, and does not hear of its cable. Nor does it always
// notice that a device has come back in its boot loader.
void CFwflash::watch_chosen_device()
{
    const auto follow = [this](const attached_device &device) {
        const usb_address address = {device.vendor_id, device.product_id};
        const update_target &chosen = m_device.target;
        if (isVisible() && !m_is_updating
            && (address == chosen.address || address == boot_loader_address(chosen.type)))
            choose_again();
    };
    auto *watcher = new device_watcher(this);
    connect(watcher, &device_watcher::device_attached, this, follow);
    connect(watcher, &device_watcher::device_detached, this, follow);
}

// The list of devices

void CFwflash::watch_devices()
{
    if (m_mode == FWFLASH_RECOVERY && !m_watcher) {
        m_watcher = new device_watcher(this);
        connect(m_watcher, &device_watcher::device_attached, this, &CFwflash::scan_devices);
        connect(m_watcher, &device_watcher::device_detached, this, &CFwflash::scan_devices);
    }
    scan_devices();
}

void CFwflash::scan_devices()
{
    if (m_is_updating && m_mode == FWFLASH_RECOVERY) // devices come and go then; the result's OK catches up
        return;
    count_wait(+1);
    m_thread.run(list_devices, [this](const QMap<QString, update_target> &devices) {
        take_devices(devices);
        count_wait(-1);
    });
}

void CFwflash::take_devices(const QMap<QString, update_target> &devices)
{
    if (m_mode == FWFLASH_IN_INSTALLER) {
        QVector<quint16> vendors, products;
        for (const update_target &device : devices) {
            vendors += device.address.vendor;
            products += device.address.product;
        }
        connect_vid_pid(vendors, products);
    } else if (!m_is_updating) {
        m_listed = devices;
        m_dialog->show_products(devices.keys());
        choose_again();
    }
}

// The update

void CFwflash::start_update()
{
    write_log(QString("Start %1 firmware update").arg(m_device.target.type));
    count_wait(+1);
    m_thread.run([target = m_device.target] { return find_start_conditions(target); },
        [this, device = m_device](const start_conditions &conditions) {
            if (may_start(device.target, conditions, this))
                run_update(device);
            count_wait(-1);
        });
}

void CFwflash::run_update(const inspection &device)
{
    m_is_updating = true;
    m_dialog->set_locked(true);
    m_told_type = device.target.type;
    start_fwflash();
    watch_cable(device.target.type);

    const auto to_bar = [this](int event, void (CUpdateProgressDialog::*show)(int)) {
        return [=, this](int value) {
            m_thread.tell([=, this] {
                m_mode == FWFLASH_IN_INSTALLER ? tell_caller(event, value) : (m_dialog->*show)(value);
            });
        };
    };
    const update_context context = {to_bar(CE_PROGRESS_MAX, &CUpdateProgressDialog::set_progress_maximum),
        to_bar(CE_PROGRESS_VALUE, &CUpdateProgressDialog::set_progress)};
    m_thread.run([=] { return update_and_leave_notes(device, context); },
        [=, this](update_outcome outcome) { finish_update(device, outcome); });
}

void CFwflash::watch_cable(int type)
{
    m_cable = std::make_unique<cable_watch>(type);
    const auto tell = [this](text::id news) {
        return [this, news](int device) {
            if (m_mode == FWFLASH_IN_INSTALLER)
                tell_caller(CE_CABLE_NEWS, get_ui_text(news).arg(global_func_c::get_disp_name(device)));
            else
                m_dialog->show_cable(news, device);
        };
    };
    connect(m_cable.get(), &cable_watch::unplugged, this, tell(text::unplugged));
    connect(m_cable.get(), &cable_watch::plugged_again, this, tell(text::plugged_again));
}

// On the production line one device follows the other, and the host is not told.
void CFwflash::finish_update(const inspection &device, update_outcome outcome)
{
    m_cable.reset();
    if (!device.is_factory() || m_mode == FWFLASH_IN_INSTALLER)
        tell_result(device.target.type, outcome == update_outcome::done);
    if (m_mode == FWFLASH_IN_INSTALLER)
        m_is_updating = false;
    else
        show_result(device.target.type, outcome);
}

void CFwflash::show_result(int type, update_outcome outcome)
{
    auto *box = new update_message(
        outcome == update_outcome::switched_on ? update_message::prerequisite : update_message::result, this);
    box->setAttribute(Qt::WA_DeleteOnClose);
    connect(box, &QDialog::finished, this, &CFwflash::on_result_closed);
    box->open_message(get_ui_text(text::firmware_update), describe(type, outcome));
}

void CFwflash::on_result_closed()
{
    m_is_updating = false;
    m_watcher ? scan_devices() : choose_again();
    m_dialog->set_locked(false);
    if (!get_factory())
        hide_fwflash();
}

void CFwflash::reset()
{
    count_wait(+2);
    call_after(5000, this, [this] { count_wait(-1); }); // the device starts anew
    m_thread.run(
        [target = m_device.target] {
            reset_device(target, {});
            return true;
        },
        [this](bool) { count_wait(-1); });
}

void CFwflash::count_wait(int change)
{
    m_waits += change;
    m_dialog->set_waiting(m_waits > 0);
}

// What the host is told

void CFwflash::start_fwflash()
{
    tell_caller(CE_FWFLASH_START, write_all(qint16(m_told_type)));
}

void CFwflash::tell_result(int type, bool success)
{
    m_told_type = type;
    m_told_success = success;
    finish_fwflash();
}

void CFwflash::finish_fwflash()
{
    tell_caller(CE_FWFLASH_FINISH, write_all(qint16(m_told_type), m_told_success));
}

void CFwflash::hide_fwflash()
{
    tell_caller(CE_FWFLASH_HIDE, write_all(m_device.target.address.product));
}

void CFwflash::connect_vid_pid(const QVector<quint16> &vendors, const QVector<quint16> &products)
{
    tell_caller(CE_FWFLASH_DEVICES, write_all(vendors, products));
}

void CFwflash::tell_caller(int event, const QVariant &payload)
{
    QCoreApplication::postEvent(m_caller, new custom_event_c(event, payload));
}
