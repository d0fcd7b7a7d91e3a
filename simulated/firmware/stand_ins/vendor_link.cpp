#include "simulated/firmware/stand_ins/vendor_link.h"

#include "platform/serial_ports.h"

#include <QDeadlineTimer>
#include <QFile>
#include <QThread>

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

using vendor_wire::longest_data, vendor_wire::start_address;

static constexpr int patience = 20000; // real milliseconds

bool vendor_link::open(usb_ids ids)
{
    close();
    if (const QVector<hid_collection> found = hid_collections(ids.vendor, ids.product); !found.isEmpty())
        return bool(m_device = hid_handle::open(found.first().path));
    const QVector<serial_port> ports = serial_ports(ids.vendor, ids.product);
    return !ports.isEmpty() && open_port(ports.first().name);
}

bool vendor_link::open_port(const QByteArray &name)
{
    m_port = ::open(name, O_RDWR | O_NOCTTY | O_CLOEXEC);
    return m_port >= 0;
}

void vendor_link::close()
{
    m_device.reset();
    if (m_port >= 0)
        ::close(std::exchange(m_port, -1));
}

QByteArray vendor_link::exchange(const QByteArray &request)
{
    if (m_device) {
        QByteArray answer(2 + longest_data, vendor_wire::report_id);
        const bool has_answered = m_device->send_feature(request.constData(), request.size()) > 0
            && m_device->get_feature(answer.data(), answer.size());
        return has_answered ? answer : QByteArray();
    }
    const QByteArray line = request.toHex() + '\n';
    if (::write(m_port, line.constData(), line.size()) != line.size())
        return {};
    QByteArray answer;
    while (!answer.endsWith('\n')) {
        char piece[1024];
        pollfd port = {m_port, POLLIN, 0};
        const ssize_t size = poll(&port, 1, patience) > 0 ? ::read(m_port, piece, sizeof piece) : 0;
        if (size <= 0)
            return {};
        answer.append(piece, int(size));
    }
    return QByteArray::fromHex(answer);
}

std::optional<QByteArray> vendor_link::ask(
    vendor_wire::command command, int first, int second, const QByteArray &data)
{
    const QByteArray answer = exchange(QByteArray(1, vendor_wire::report_id) + char(command)
        + wire::number(first, 4) + wire::number(second, 4) + data);
    return wire::byte(answer, 1) == 1 ? std::optional(answer.mid(2)) : std::nullopt;
}

bool vendor_link::tell(vendor_wire::command command, int first, int second, const QByteArray &data)
{
    return ask(command, first, second, data).has_value();
}

static bool for_each_piece(const QByteArray &bytes, const vendor_link::progress &show, const auto &transfer)
{
    for (int at = 0; at < bytes.size(); at += longest_data) {
        if (!transfer(at, bytes.mid(at, longest_data)))
            return false;
        show(at * 100 / bytes.size());
    }
    return true;
}

bool vendor_link::write(int address, const QByteArray &bytes, const progress &show)
{
    return for_each_piece(bytes, show,
        [&](int at, const QByteArray &piece) { return tell(vendor_wire::write, address + at, 0, piece); });
}

bool vendor_link::compare(int address, const QByteArray &bytes, const progress &show)
{
    return for_each_piece(bytes, show, [&](int at, const QByteArray &piece) {
        return ask(vendor_wire::read, address + at, piece.size()).value_or(QByteArray()).startsWith(piece);
    });
}

bool vendor_link::reach_boot_loader(const QByteArray &image)
{
    const std::optional<image_head> head = read_image_head(image);
    if (!head || open(head->boot_loader))
        return head.has_value();
    if (!open(head->application) || !tell(vendor_wire::enter))
        return false;
    for (const QDeadlineTimer end(patience); !end.hasExpired(); QThread::msleep(5))
        if (open(head->boot_loader))
            return true;
    return false;
}

bool vendor_link::replace_firmware(const QByteArray &image, const progress &show)
{
    return read_image_head(image) && tell(vendor_wire::erase, start_address, start_address + image.size() - 1)
        && write(start_address, image, show) && compare(start_address, image, [](int) {})
        && tell(vendor_wire::commit);
}

bool vendor_link::update(const QByteArray &image, const progress &show)
{
    if (!reach_boot_loader(image) || !replace_firmware(image, show))
        return false;
    tell(vendor_wire::start);
    return true;
}

QByteArray read_file(const QString &path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

bool transfer_meter::measure(const std::function<bool(const vendor_link::progress &)> &transfer)
{
    set(0);
    const bool is_done = transfer([this](int percent) { set(percent); });
    set(100);
    return is_done;
}

int transfer_meter::read()
{
    std::unique_lock lock(m_mutex);
    m_changed.wait_for(
        lock, std::chrono::seconds(2), [this] { return m_percent != m_told || m_percent == 100; });
    return m_told = m_percent;
}

void transfer_meter::set(int percent)
{
    const std::lock_guard lock(m_mutex);
    m_percent = percent;
    m_changed.notify_all();
}
