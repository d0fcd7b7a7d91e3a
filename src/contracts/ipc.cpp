#include "contracts/ipc.h"

namespace
{
constexpr const char *client_names[] = {
    "CSC_SOCKET_CONNECTED",
    "CSC_GET_ALL_DATA",
    "CSC_DRIVERRESET",
    "CSC_APPLY_SETTINGS",
    "CSC_ACTIVATE_DEVICE",
    "CSC_DEACTIVATE_DEVICE",
    "CSC_CHANGE_LANGUAGE",
    "CSC_START_DOWNLOAD_UPDATE",
    "CSC_CANCEL_DOWNLOAD_UPDATE",
    "CSC_START_SEARCH_UPDATE",
    "CSC_UPDATE_SETTING_CHANGED",
    "CSC_LMZ_HRX_PROCESS",
    "CSC_REPLY_APP_CLIENT",
    "CSC_START_FIRMWARE_UPDATE",
    "CSC_FINISH_FIRMWARE_UPDATE",
    "CSC_BLUETOOTH_PAIR",
    "CSC_BLUETOOTH_PAIR_DISCONNECT",
    "CSC_PLEXA_APP_RESET",
    "FUC_SOCKET_CONNECTED",
    "FUC_START_FIRMWARE_UPDATE",
    "FUC_FINISH_FIRMWARE_UPDATE",
    "CSC_REPLUG_DEVICE",
    "CSC_ACTIONS_PER_MINUTE_TOOGLE",
    "CSC_MISTAKES_PER_HIT_TOOGLE",
    "CSC_APP_GAME_LIST_CHANGED",
    "CSC_FORCE_CALIBRATION",
    "CSC_UPDATE_MACRO_LIST",
    "CSC_PLEXA_TRACKING",
};

constexpr const char *monitor_names[] = {
    "MSC_GET_ALL_DATA",
    "MSC_RESET_END",
    "MSC_TO_VEXLOR_PARL_DEVICE",
    "MSC_VEXLOR_PARL_DEVICE_ADD",
    "MSC_VEXLOR_PARL_DEVICE_MODIFY",
    "MSC_VEXLOR_PARL_DEVICE_REMOVE",
    "MSC_ZIRCO_ONLY_DEVICES_CONNECTED",
    "MSC_DEVICES_CONNECTED_INFO",
    "MSC_GET_PROFILE_SETTING",
    "MSC_GET_BACK_LIGHT",
    "MSC_GET_BACK_EFFECT",
    "MSC_GET_BACK_SPEED",
    "MSC_GET_BACK_COLOR",
    "MSC_GET_TROPHIES_DATA",
    "MSC_GET_MAIN_SETTING",
    "MSC_MACRO_LIVE_RECORD",
    "MSC_PLEXA_LOCK",
    "MSC_PLEXA_UNLOCK",
    "MSC_OPEN_UPDATE",
    "MSC_UPDATE_DOWNLOAD_PROGRESS",
    "MSC_DOWNLOAD_UPDATE_FILE_FINISH",
    "MSC_SEARCH_UPDATE_FINISH",
    "MSC_DOWNLOAD_UPDATE_FILE_CANCEL",
    "MSC_CAN_NOT_CONNECT_TO_SERVER",
    "MSF_CHANGE_LANGUANGE",
    "MSC_MOUSE_LMZ_CALIBRATION_FINISH",
    "MSC_REFRESH_DATA_SETTINGS",
    "MSC_SHOW_APP_PAIR_REQUEST_WINDOW",
    nullptr,
    "MSC_REFRESH_FAQ_FINISH",
    "MSC_GET_BLUETOOTH_CONNECT",
    "MSC_CLOSE_VEXLOR_DEVICE_SERVICE",
    "MSC_MAGIC_STICK",
    "MSC_DOWNLOADED_FILE_SIZE_ERROR",
    "MSC_CDN_ERROR",
    "MSC_CAN_NOT_FIND_INTERNET_CONNECTION",
    "MSC_OPEN_PLEXA_DEBUG_MSG_WINDOW",
};

template <size_t Count> QString name_of(quint32 command, const char *const (&names)[Count])
{
    return command < Count && names[command] ? QString(names[command]) : QString::number(command);
}
} // namespace

bool ipc_data_s::set_text(const QString &text)
{
    const QByteArray bytes = text.toUtf8();
    memset(data, 0, sizeof data);
    if (bytes.size() > int(sizeof data))
        return false;
    memcpy(data, bytes.constData(), size_t(bytes.size()));
    return true;
}

QString client_command_name(quint32 command)
{
    return name_of(command, client_names);
}

QString monitor_command_name(quint32 command)
{
    return name_of(command, monitor_names);
}
