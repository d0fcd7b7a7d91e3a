#include "monitor/services/device_service.h"

#include "contracts/ipc.h"
#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/system_helpers.h"
#include "monitor/base/served_devices.h"
#include "persistence/stream.h"

static const char *const program_name = "Vexlor_dev_service.exe";

device_service::device_service(const served_devices &devices, monitor_ipc_server_i &server)
    : m_devices(devices)
    , m_server(server)
{
    m_program.setProgram(get_app_dir() + native_file_name(program_name));
    m_program.setProcessChannelMode(QProcess::ForwardedChannels);
    connect(&m_program, &QProcess::errorOccurred, this,
        [this] { write_log(QString("%1: %2").arg(program_name, m_program.errorString())); });
    connect(&m_program, qOverload<int, QProcess::ExitStatus>(&QProcess::finished), this, [this] {
        if (std::exchange(m_is_ending, false))
            follow_devices(); // one may have come meanwhile
    });
}

device_service::~device_service()
{
    m_program.disconnect(this);
    m_program.kill(); // it holds nothing that outlives it
    m_program.waitForFinished(1000);
}

void device_service::follow_devices()
{
    const QVector<monitor_device_i *> &devices = m_devices.all();
    const bool is_needed = std::any_of(devices.begin(), devices.end(),
        [](monitor_device_i *device) { return global_func_c::is_orva_product(device->product_type()); });
    if (is_needed)
        start();
    else
        stop();
}

void device_service::start()
{
    if (m_is_ending || !QFile::exists(m_program.program()))
        return;
    if (m_server.is_connected(IPC_DEVICE_SERVICE)) {
        write_log("Vexlor device service socket already connected.");
        return;
    }
    if (m_program.state() != QProcess::NotRunning) { // one of another desktop serves the monitor there
        write_log("Try to start Vexlor_dev_service.exe, but it already running");
        return;
    }
    m_program.start();
    write_log("Try to start Vexlor_dev_service.exe by QProcess.");
}

void device_service::stop()
{
    m_is_ending = m_program.state() != QProcess::NotRunning;
    if (m_server.is_connected(IPC_DEVICE_SERVICE))
        m_server.send_data(IPC_DEVICE_SERVICE, write_all(qint32(MSC_CLOSE_VEXLOR_DEVICE_SERVICE)));
    else if (m_is_ending)
        m_program.kill(); // it has not said hello yet, and may hang: no other starts before it has gone
}
