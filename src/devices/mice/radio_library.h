#pragma once

#include "products/mice/radio_model.h"

#include <QLibrary>

#include <algorithm>
#include <array>
#include <functional>
#include <optional>
#include <string_view>

// One of the library's functions. A name that the library does not have does not compile.
struct radio_function {
    consteval radio_function(const char *name)
        : number(std::ranges::find(names, name) - std::begin(names))
    {
        if (number == std::size(names))
            throw "the radio library has no such function";
    }

    static constexpr std::string_view names[] = {"OnDeviceConnected", "InitializeDevice", "GetDeviceAllData",
        "GetFirmwareVersion", "GetBattery", "GetBatteryVoltage", "IsInCharging", "SetPowerSaving",
        "GetPowerSaving", "SaveTemporaryLighting", "GetDeviceStatus", "GetAngleSnapping", "SetAngleSnapping",
        "SetPollingRate", "GetPollingRate", "SetDpiLevelEnable", "GetDpiLevelEnable", "SetDpiLevel",
        "GetDpiLevel", "SetXAxisDpiForLevel", "GetXAxisDpiForLevel", "SetXAxisDpiForAllLevels",
        "GetXAxisDpiForAllLevels", "SetYAxisDpiForLevel", "GetYAxisDpiForLevel", "SetYAxisDpiForAllLevels",
        "GetYAxisDpiForAllLevels", "SetBatchEnable", "GetBatchEnable", "GetLedTimeout", "SetLedTimeout",
        "GetLedTimeoutEffect", "GetLightEffect", "SetLightEffect", "GetLightSpeed", "SetLightSpeed",
        "GetLightBrightness", "SetLightBrightness", "GetLedData", "SetLedData", "SetLedDirectControl",
        "UpdateLed", "GetKeyData", "SetKeyData", "Apply", "SetFunctionCallBack", "GetHRX", "SetHRX",
        "SendHRXCalibrateAction", "Reset", "SetResetCallback", "SetHRXCalibrateCallback", "GetCurrentProfile",
        "SetCurrentProfile", "GetProfileCount", "SetProfileCount", "GetMacro", "SetMacro", "GetProfileColor",
        "SetProfileColor", "SetLogCallBack", "StartPair", "SetSlightlyAdjustDPIValue", "GetSignalStrength",
        "GetZeroDebounce", "SetZeroDebounce", "OnFlipShift", "OnFlipShiftLock", "OnLockAim",
        "SetCheckRestOnSetting", "GetCheckRestOnSetting"};
    size_t number;
};

// What the library tells by itself, on threads of its own.
struct radio_listener {
    std::function<void(const QByteArray &report)> on_function;
    std::function<void()> on_reset;
    std::function<void(bool is_done)> on_calibration;
};

// The radio vendor's library, bound for one mouse or receiver. Each of its functions takes the product id
// first; most of those that set something do not say whether the mouse has heard them.
//
//     library.call("SetDpiLevel", profile, 2);
class radio_library
{
public:
    radio_library(const radio_model &model, int product_type);
    ~radio_library() { release(); }
    Q_DISABLE_COPY(radio_library)

    bool load_radio_library(); // false, and a line in the log, when the file or a function is missing
    void release();

    void listen(const radio_listener &listener); // once the mouse is initialised

    // Without the library nothing happens, and the result is 0.
    template <class... Arguments>
    int call_for(int product_id, radio_function name, Arguments... arguments) const
    {
        const auto function =
            reinterpret_cast<int (*)(int, decltype(+arguments)...)>(m_functions[name.number]);
        return function ? function(product_id, arguments...) : 0;
    }
    template <class... Arguments> int call(radio_function name, Arguments... arguments) const
    {
        return call_for(m_product_id, name, arguments...);
    }
    template <class... Arguments> quint8 byte(radio_function name, Arguments... arguments) const
    {
        return quint8(call(name, arguments...));
    }

    // A call that fails gives 0, too. So this answer is asked for again; nothing when the mouse is silent.
    template <class Answer, class... Arguments>
    std::optional<Answer> ask(radio_function name, Arguments... arguments) const
    {
        if (const auto answer = Answer(call(name, arguments...)))
            return answer;
        return byte("GetProfileCount") ? std::optional(Answer(call(name, arguments...))) : std::nullopt;
    }

private:
    const radio_model &m_model;
    const int m_type;
    const int m_product_id;
    std::unique_ptr<QLibrary> m_library;
    std::array<QFunctionPointer, std::size(radio_function::names)> m_functions = {};
};
