#include "devices/mice/radio_library.h"

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"

#include <QFileInfo>

#include <mutex>

namespace
{
bool is_needed(const radio_model &model, size_t function)
{
    constexpr radio_function of_kept_settings[] = {
        "GetDeviceAllData", "SetCheckRestOnSetting", "GetCheckRestOnSetting"};
    return model.is_kept_on_computer
        || std::ranges::find(of_kept_settings, function, &radio_function::number)
        == std::end(of_kept_settings);
}

// Callbacks carry no context, so each product type has functions of its own.
std::mutex listeners_mutex;
std::map<int, std::pair<const radio_library *, radio_listener>> listeners;

template <class Handler, class... Arguments>
void tell(int type, Handler radio_listener::*handler, const Arguments &...arguments)
{
    const std::lock_guard lock(listeners_mutex);
    if (const auto found = listeners.find(type); found != listeners.end())
        (found->second.second.*handler)(arguments...);
}

struct callbacks {
    void (*on_library_log)(int, const char *text);
    void (*on_library_function)(int, const char *report);
    void (*on_library_reset)();
    void (*on_library_calibration)(int, int result);
};

template <int Type> callbacks callbacks_for()
{
    return {[](int, const char *text) {
                write_log(QString("%1 Log:%2").arg(find_radio_model(Type)->library_log_name, text), false);
            },
        [](int, const char *report) { tell(Type, &radio_listener::on_function, QByteArray(report, 8)); },
        [] { tell(Type, &radio_listener::on_reset); },
        [](int, int result) { tell(Type, &radio_listener::on_calibration, result == 1); }};
}

template <int... types> std::vector<callbacks> callbacks_for_all(std::integer_sequence<int, types...>)
{
    return {callbacks_for<types>()...};
}

const callbacks &callbacks_of(int type)
{
    constexpr int type_count = 128; // more than there are products
    static const auto all = callbacks_for_all(std::make_integer_sequence<int, type_count>());
    return all.at(size_t(type));
}
} // namespace

radio_library::radio_library(const radio_model &model, int product_type)
    : m_model(model)
    , m_type(product_type)
    , m_product_id(global_func_c::get_pid(product_type))
{
}

bool radio_library::load_radio_library()
{
    const QString path = radio_library_path(m_type);
    if (!QFileInfo::exists(path)) {
        write_log("Can't find nordic_dll, " + path);
        return false;
    }
    m_library = std::make_unique<QLibrary>(path);
    m_library->setLoadHints(QLibrary::PreventUnloadHint); // its threads may outlive us
    for (size_t number = 0; number < m_functions.size(); ++number) {
        const char *name = radio_function::names[number].data();
        m_functions[number] = m_library->resolve(name);
        if (!m_functions[number] && is_needed(m_model, number)) {
            write_log(QString("%1 : can't find %2 function. ").arg(m_model.log_name, name)
                + m_library->errorString());
            m_functions = {};
            return false;
        }
    }
    call("SetLogCallBack", callbacks_of(m_type).on_library_log);
    return true;
}

void radio_library::listen(const radio_listener &listener)
{
    {
        const std::lock_guard lock(listeners_mutex);
        listeners[m_type] = {this, listener};
    }
    const callbacks &own = callbacks_of(m_type);
    call("SetResetCallback", own.on_library_reset);
    call("SetFunctionCallBack", own.on_library_function);
    call("SetHRXCalibrateCallback", own.on_library_calibration);
}

void radio_library::release()
{
    if (!m_library)
        return;
    {
        const std::lock_guard lock(listeners_mutex);
        std::erase_if(listeners, [this](const auto &entry) { return entry.second.first == this; });
    }
    m_functions = {};
    if (const auto farewell = m_library->resolve("OnDeviceDisconnected")) // it need not have one
        reinterpret_cast<int (*)(int)>(farewell)(m_product_id);
    std::exchange(m_library, nullptr)->unload();
}
