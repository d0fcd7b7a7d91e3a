#include "simulated/simulated_device.h"

#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "platform/clock.h"
#include "simulated/firmware/boot_loader.h"
#include "simulated/hid_node.h"
#include "simulated/system.h"

#include <QSettings>

#include <linux/hidraw.h>
#include <linux/input.h>
#include <linux/usb/ch9.h>
#include <linux/usbdevice_fs.h>

namespace
{
constexpr int restart_pause = 200;
constexpr int longest_log = 100000;
constexpr char maker_name[] = "Vexlor";

QByteArray hex(int number, int digits)
{
    return QByteArray::number(number, 16).rightJustified(digits, '0');
}

// In update mode a product has an id of its own, or the chip maker's vendor id.
simulated_model with_product_ids(simulated_model model)
{
    constexpr quint16 chip_vendor_id = 0x04D9;
    load_products();
    const quint16 product = global_func_c::get_pid(model.type);
    const quint16 updating = global_func_c::get_updating_pid(model.type);
    if (product && !model.ids.product)
        model.ids = {maker_vendor_id, product};
    if (updating && !model.updating_ids.product)
        model.updating_ids = {updating == product ? chip_vendor_id : maker_vendor_id, updating};
    return model;
}

int wanted_firmware(int type)
{
    load_products();
    const QString folder = SUITE_FOLDER "/data/" + global_func_c::get_alias_name(type);
    return QSettings(folder + "/firmware/fwflash.ini", QSettings::IniFormat).value("version", 100).toInt();
}

} // namespace

void load_products()
{
    if (!global_func_c::get_product_count())
        global_func_c::load_settings_xml(SUITE_FOLDER "/settings.xml");
}

simulated_device::simulated_device(const simulated_model &model)
    : m_model(with_product_ids(model))
    , m_firmware_version(wanted_firmware(model.type))
    , m_port(simulated_system::instance().free_number("port") + 1)
{
    m_clock.start();
    if (model.make_loader)
        m_loader = model.make_loader(*this);
    m_hand = std::thread(&simulated_device::move_by_hand, this);
}

simulated_device::~simulated_device()
{
    if (m_plugged && m_derived)
        qFatal("simulated device: %s does not unplug() in its destructor", m_model.name);
    unplug();
    {
        const std::lock_guard lock(m_hand_mutex);
        m_ending = true;
    }
    m_hand_moves.notify_all();
    m_hand.join();
}

void simulated_device::plug(bool updating)
{
    m_derived = typeid(*this) != typeid(simulated_device);
    take_steps({step::leave, updating ? step::come_updating : step::come}, true);
    on_plugged(true);
}

void simulated_device::unplug()
{
    take_steps({step::leave}, true);
    m_typed.stop();
    on_plugged(false);
}

void simulated_device::wait_until_settled()
{
    std::unique_lock lock(m_hand_mutex);
    m_hand_moves.wait(lock, [this] { return m_steps.empty(); });
}

void simulated_device::restart(bool updating)
{
    // The command that causes it is answered first.
    take_steps({step::pause, step::leave, step::pause, updating ? step::come_updating : step::come}, false);
}

void simulated_device::take_steps(const std::vector<step> &steps, bool wait)
{
    std::unique_lock lock(m_hand_mutex);
    m_steps = steps;
    m_hand_moves.notify_all();
    if (wait)
        m_hand_moves.wait(lock, [this] { return m_steps.empty(); });
}

void simulated_device::move_by_hand()
{
    std::unique_lock lock(m_hand_mutex);
    for (;;) {
        m_hand_moves.wait(lock, [this] { return m_ending || !m_steps.empty(); });
        if (m_ending)
            return;
        const std::vector<step> steps = m_steps;
        lock.unlock();
        for (step next : steps) {
            if (next == step::pause)
                sleep_ms(restart_pause);
            else if (next == step::leave)
                leave();
            else
                come(next == step::come_updating);
        }
        lock.lock();
        if (m_steps == steps) // else new ones were asked for
            m_steps.clear();
        m_hand_moves.notify_all();
    }
}

void simulated_device::come(bool updating)
{
    simulated_system &system = simulated_system::instance();
    {
        const auto lock = this->lock();
        m_updating = m_loader ? m_loader->power_on(updating) : updating;
    }
    const usb_ids ids = this->ids(m_updating);

    QString usb;
    if (!m_model.bluetooth) {
        const int number = system.free_number("usb") + 1;
        const QByteArray node = "bus/usb/001/" + QByteArray::number(number).rightJustified(3, '0');
        text_map attributes = {{"idVendor", hex(ids.vendor, 4)}, {"idProduct", hex(ids.product, 4)},
            {"bcdDevice",
                m_model.release ? hex(m_model.release, 4) : "0" + QByteArray::number(m_firmware_version)},
            {"bNumInterfaces", QByteArray::number(int(interfaces().size()))}, {"manufacturer", maker_name},
            {"product", m_model.name}};
        if (!serial_number().isEmpty())
            attributes["serial"] = serial_number();
        m_server.add_node(
            system.node_file(node), [this](const node_request &request, const QByteArray &data) {
                return answer_control(request, data);
            });
        usb = system.add({}, QString("1-%1").arg(m_port), "usb",
            {{"DEVTYPE", "usb_device"}, {"DEVNAME", node}, {"MAJOR", "189"},
                {"MINOR", QByteArray::number(number)}},
            attributes);
        m_places.append(usb);
    }
    for (size_t i = 0; i < interfaces().size(); ++i)
        add_interface(usb, int(i));
    m_plugged = true;
    m_server.start();
}

void simulated_device::leave()
{
    {
        const auto lock = this->lock();
        m_plugged = false;
        m_nodes.clear();
        m_serial_port = -1;
    }
    m_changed.notify_all(); // a transfer that is not answered
    m_server.stop();
    while (!m_places.isEmpty())
        simulated_system::instance().remove(m_places.takeLast());
}

void simulated_device::add_interface(const QString &usb, int number)
{
    const simulated_interface &interface = interfaces()[number];
    QString parent;
    if (!m_model.bluetooth) {
        parent = simulated_system::instance().add(usb, QString("1-%1:1.%2").arg(m_port).arg(number), "usb",
            {{"DEVTYPE", "usb_interface"}},
            {{"bInterfaceNumber", hex(number, 2)},
                {"bInterfaceClass",
                    is_serial(interface)    ? "02"
                        : interface.empty() ? "01"
                                            : "03"}});
        m_places.append(parent);
    }
    if (is_serial(interface))
        add_serial_port(parent);
    if (is_serial(interface) || interface.empty())
        return;
    const hid_node added = add_hid_node(m_server, parent, bus(), ids(m_updating), m_model.name, {},
        report_descriptor_of(interface), [this, number](const node_request &request, const QByteArray &data) {
            return answer(number, request, data);
        });
    m_nodes[number] = added.node;
    m_places += added.places;
}

void simulated_device::add_serial_port(const QString &interface)
{
    simulated_system &system = simulated_system::instance();
    const int number = system.free_number("ttyACM");
    const QString name = QString("ttyACM%1").arg(number);
    m_serial_port = m_server.add_serial_port(system.node_file(name), [this](const QByteArray &bytes) {
        const auto lock = this->lock();
        m_loader && m_loader->is_active() ? m_loader->on_serial(bytes) : on_serial(bytes);
    });
    m_places.append(system.add(interface, "tty/" + name, "tty",
        {{"DEVNAME", name.toUtf8()}, {"MAJOR", "166"}, {"MINOR", QByteArray::number(number)}}, {}));
}

int simulated_device::bus() const
{
    return m_model.bluetooth ? BUS_BLUETOOTH : BUS_USB;
}

const std::vector<simulated_interface> &simulated_device::interfaces() const
{
    return m_updating ? m_model.updating_interfaces : m_model.interfaces;
}

// --- reports ---

// Feature reports are remembered for the product, also while its boot loader shows other interfaces.
int simulated_device::interface_of(report_kind kind, quint8 id) const
{
    const auto &declared = kind == report_kind::feature ? m_model.interfaces : interfaces();
    for (size_t i = 0; i < declared.size(); ++i)
        for (const simulated_collection &collection : declared[i])
            for (const simulated_report &report : collection.reports)
                if (report.kind == kind && report.id == id)
                    return int(i);
    return 0;
}

bool simulated_device::is_numbered(int interface) const
{
    for (const simulated_collection &collection : interfaces()[interface])
        for (const simulated_report &report : collection.reports)
            if (report.id)
                return true;
    return false;
}

void simulated_device::send(const QByteArray &report, int interface)
{
    const auto lock = this->lock(); // it may be leaving
    if (interface < 0)
        interface = interface_of(report_kind::input, report[0]);
    write_down(exchanged_report::input, interface, report);
    QByteArray sent = report;
    m_noise(sent);
    if (m_plugged && m_nodes.contains(interface)) // its boot loader may have fewer
        m_server.send(m_nodes[interface], is_numbered(interface) ? sent : sent.mid(1));
}

node_reply simulated_device::answer(int interface, const node_request &request, const QByteArray &data)
{
    const std::optional<node_reply> known =
        describe_hid_node(request, bus(), ids(m_updating), report_descriptor_of(interfaces()[interface]));
    return known
        ? *known
        : transfer(interface, request.kind == node_written ? HIDIOCSOUTPUT(0) : request.command, data);
}

// Requests to the USB device itself. It tells its texts by number; what belongs to an interface stays with
// the kernel's driver.
node_reply simulated_device::answer_control(const node_request &request, const QByteArray &data)
{
    if (request.command != USBDEVFS_CONTROL)
        return {};
    usbdevfs_ctrltransfer wanted;
    memcpy(&wanted, data.constData(), qMin<size_t>(data.size(), sizeof wanted));
    const QByteArray texts[] = {{}, maker_name, m_model.name, serial_number()};
    const int index = wanted.wValue & 0xFF;
    if ((wanted.bRequestType & USB_RECIP_MASK) == USB_RECIP_INTERFACE)
        return {-1, EBUSY, {}};
    if (wanted.wValue >> 8 != USB_DT_STRING || index < 1 || index > 3 || texts[index].isEmpty())
        return {-1, EPIPE, {}};
    const QString text = texts[index];
    const QByteArray answer = QByteArray(1, char(2 + 2 * text.size())) + char(USB_DT_STRING)
        + QByteArray(reinterpret_cast<const char *>(text.utf16()), 2 * text.size());
    return {answer.size(), 0, answer};
}

QByteArray simulated_device::serial_number() const
{
    return m_updating ? m_model.updating_serial_number : m_model.serial_number;
}

node_reply simulated_device::transfer(int interface, unsigned long command, QByteArray report)
{
    auto lock = this->lock();
    if (!m_first_refused.isEmpty() && report.startsWith(m_first_refused)) {
        if (m_refused < 0)
            return {-1, EPIPE, {}};
        m_first_refused.clear();
        set_mood(device_mood::refusing, m_refused);
    }
    if (m_mood == device_mood::refusing || m_mood == device_mood::silent) {
        const auto over = [this] { return !m_plugged || m_mood != device_mood::silent; };
        if (next_mood() == device_mood::refusing)
            return {-1, EPIPE, {}};
        if (!m_changed.wait_for(lock, std::chrono::milliseconds(m_transfer_limit), over))
            return {-1, ETIMEDOUT, {}};
    }
    if (!m_plugged)
        return {-1, ENODEV, {}};

    const int size = report.size();
    const quint8 id = report.isEmpty() ? 0 : report[0];
    const auto accepted = [&](bool done) {
        return done ? node_reply{size, 0, {}} : node_reply{-1, EPIPE, {}};
    };
    const auto given = [&](QByteArray answer) {
        if (answer.isEmpty())
            return node_reply{-1, EPIPE, {}};
        m_noise(answer);
        // The USB driver keeps the place of a missing id, others do not.
        const QByteArray sent =
            (is_numbered(interface) || !m_model.bluetooth ? answer : answer.mid(1)).left(size);
        return node_reply{sent.size(), 0, sent};
    };
    const auto loader_takes = [&](report_kind kind) {
        return m_loader ? m_loader->on_report(kind, interface, report) : std::nullopt;
    };
    switch (_IOC_NR(command)) {
    case _IOC_NR(HIDIOCSFEATURE(0)):
        write_down(exchanged_report::set_feature, interface, report);
        if (const std::optional<bool> is_obeyed = loader_takes(report_kind::feature))
            return accepted(*is_obeyed);
        return accepted(on_set_feature(interface, report));
    case _IOC_NR(HIDIOCSOUTPUT(0)):
        write_down(exchanged_report::output, interface, report);
        if (const std::optional<bool> is_obeyed = loader_takes(report_kind::output))
            return accepted(*is_obeyed);
        return accepted(on_output(interface, report));
    case _IOC_NR(HIDIOCGFEATURE(0)):
        if (const auto loaders = m_loader ? m_loader->on_get_feature(id, size) : std::nullopt)
            report = *loaders;
        else
            report = on_get_feature(interface, id, size);
        write_down(exchanged_report::get_feature, interface, report);
        return given(report);
    case _IOC_NR(HIDIOCGINPUT(0)):
        return given(
            m_loader && m_loader->is_active() ? m_loader->on_get_input() : on_get_input(interface, id, size));
    }
    return {-1, EINVAL, {}};
}

// --- a plain memory ---

bool simulated_device::on_set_feature(int interface, const QByteArray &report)
{
    m_features[{interface, quint8(report[0])}] = report;
    return true;
}

QByteArray simulated_device::on_get_feature(int interface, quint8 id, int size)
{
    return feature(id, interface).leftJustified(size, '\0', true);
}

bool simulated_device::on_output(int, const QByteArray &)
{
    return true;
}

void simulated_device::on_serial(const QByteArray &) { }

void simulated_device::send_serial(const QByteArray &bytes)
{
    const auto lock = this->lock();
    if (m_plugged && m_serial_port >= 0) [[maybe_unused]]
        const ssize_t written = write(m_serial_port, bytes.constData(), bytes.size());
}

QByteArray simulated_device::on_get_input(int, quint8, int)
{
    return {};
}

QByteArray simulated_device::feature(quint8 id, int interface) const
{
    const auto lock = this->lock();
    return m_features.value(
        {interface < 0 ? interface_of(report_kind::feature, id) : interface, id}, QByteArray(1, id));
}

void simulated_device::set_feature(const QByteArray &report, int interface)
{
    const auto lock = this->lock();
    const quint8 id = report[0];
    m_features[{interface < 0 ? interface_of(report_kind::feature, id) : interface, id}] = report;
}

// --- moods and the log ---

void simulated_device::set_mood(device_mood mood, int answers)
{
    const auto lock = this->lock();
    m_mood = mood;
    m_answers = answers;
    m_changed.notify_all();
}

void simulated_device::refuse_from(const QByteArray &request, int transfers)
{
    const auto lock = this->lock();
    m_first_refused = request;
    m_refused = transfers;
}

device_mood simulated_device::next_mood()
{
    const auto lock = this->lock();
    const device_mood mood = m_mood;
    if (m_answers > 0 && --m_answers == 0)
        m_mood = device_mood::well;
    return mood;
}

void simulated_device::write_down(
    exchanged_report::direction_t direction, int interface, const QByteArray &report)
{
    const auto lock = this->lock();
    if (m_log.size() == longest_log)
        m_log.remove(0, longest_log / 2);
    m_log.append({direction, interface, report, m_clock.nsecsElapsed() / 1000});
}

QVector<exchanged_report> simulated_device::log() const
{
    const auto lock = this->lock();
    return m_log;
}

void simulated_device::clear_log()
{
    const auto lock = this->lock();
    m_log.clear();
}

QVector<QByteArray> simulated_device::written(quint8 report) const
{
    QVector<QByteArray> found;
    for (const exchanged_report &sent : log())
        if (sent.direction == exchanged_report::set_feature && quint8(sent.report[0]) == report)
            found.append(sent.report);
    return found;
}
