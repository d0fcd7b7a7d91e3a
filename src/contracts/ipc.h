#pragma once

#include "foundation/interface.h"

#include <QByteArray>
#include <QString>

struct IPC_Command_Info;

// What the suite's programs say to the monitor, and what it answers: one record, framed as a byte array
// of a data stream. What is too large lies in a shared block (share_memory.h), and the record has its key.
#pragma pack(push, 1)
struct ipc_data_s {
    quint16 product_type = 0; // the channel: a product, or one of the values below
    quint32 command = 0;
    char data[256] = {}; // text, as a rule the key of a shared block; no end mark when it fills all bytes

    QString text() const { return QString::fromUtf8(data, int(qstrnlen(data, sizeof data))); }
    bool set_text(const QString &text); // false, and empty, when it does not fit
};
#pragma pack(pop)
static_assert(sizeof(ipc_data_s) == 262);

// What the device service tells about the mouse, wherever the pointer is.
struct device_service_event_t {
    qint32 kind = 0;
    quint8 pressed = 0;
    quint8 padding[3] = {};
    qint32 value = 0; // the button, or how far the wheel was turned
    qint32 x = 0;
    qint32 y = 0;
};
static_assert(sizeof(device_service_event_t) == 20);

enum device_service_event_kind : qint32 { DSE_BUTTON = 0, DSE_MOVE = 1, DSE_KEY = 2, DSE_WHEEL = 3 };

// Channels that belong to no product.
enum ipc_channel : quint16 {
    IPC_GUI = 1,
    IPC_QUIT = 2, // any record asks the monitor to end; so does channel 5
    IPC_FIRMWARE = 3, // the firmware-upgrade module
    IPC_QUIT_TOO = 5,
    IPC_PARL = 6, // only towards the GUI: the devices of the sync peer
    IPC_DEVICE_SERVICE = 0xFFFF,
};

// Towards the monitor.
enum client_command : quint32 {
    CSC_SOCKET_CONNECTED = 0,
    CSC_GET_ALL_DATA = 1,
    CSC_DRIVERRESET = 2,
    CSC_APPLY_SETTINGS = 3,
    CSC_ACTIVATE_DEVICE = 4,
    CSC_DEACTIVATE_DEVICE = 5,
    CSC_CHANGE_LANGUAGE = 6, // followed by a qint32
    CSC_START_DOWNLOAD_UPDATE = 7,
    CSC_CANCEL_DOWNLOAD_UPDATE = 8,
    CSC_START_SEARCH_UPDATE = 9,
    CSC_UPDATE_SETTING_CHANGED = 10,
    CSC_LMZ_HRX_PROCESS = 11,
    CSC_REPLY_APP_CLIENT = 12,
    CSC_START_FIRMWARE_UPDATE = 13, // followed by the product type as qint16
    CSC_FINISH_FIRMWARE_UPDATE = 14, // likewise
    CSC_BLUETOOTH_PAIR = 15,
    CSC_BLUETOOTH_PAIR_DISCONNECT = 16,
    CSC_PLEXA_APP_RESET = 17,
    FUC_SOCKET_CONNECTED = 18,
    FUC_START_FIRMWARE_UPDATE = 19, // followed by the product type as qint16
    FUC_FINISH_FIRMWARE_UPDATE = 20, // likewise
    CSC_REPLUG_DEVICE = 21,
    CSC_ACTIONS_PER_MINUTE_TOOGLE = 22,
    CSC_MISTAKES_PER_HIT_TOOGLE = 23,
    CSC_APP_GAME_LIST_CHANGED = 24,
    CSC_FORCE_CALIBRATION = 25,
    CSC_UPDATE_MACRO_LIST = 26,
    CSC_PLEXA_TRACKING = 27,
    CSC_GLOBAL_BRIGHTNESS = 31, // logged as "31"
};

// From the monitor.
enum monitor_command : quint32 {
    MSC_GET_ALL_DATA = 0,
    MSC_RESET_END = 1,
    MSC_TO_VEXLOR_PARL_DEVICE = 2,
    MSC_VEXLOR_PARL_DEVICE_ADD = 3,
    MSC_VEXLOR_PARL_DEVICE_MODIFY = 4,
    MSC_VEXLOR_PARL_DEVICE_REMOVE = 5,
    MSC_ZIRCO_ONLY_DEVICES_CONNECTED = 6,
    MSC_DEVICES_CONNECTED_INFO = 7,
    MSC_GET_PROFILE_SETTING = 8,
    MSC_GET_BACK_LIGHT = 9,
    MSC_GET_BACK_EFFECT = 10,
    MSC_GET_BACK_SPEED = 11,
    MSC_GET_BACK_COLOR = 12,
    MSC_GET_TROPHIES_DATA = 13,
    MSC_GET_MAIN_SETTING = 14,
    MSC_MACRO_LIVE_RECORD = 15,
    MSC_PLEXA_LOCK = 16,
    MSC_PLEXA_UNLOCK = 17,
    MSC_OPEN_UPDATE = 18,
    MSC_UPDATE_DOWNLOAD_PROGRESS = 19,
    MSC_DOWNLOAD_UPDATE_FILE_FINISH = 20,
    MSC_SEARCH_UPDATE_FINISH = 21,
    MSC_DOWNLOAD_UPDATE_FILE_CANCEL = 22,
    MSC_CAN_NOT_CONNECT_TO_SERVER = 23,
    MSF_CHANGE_LANGUANGE = 24,
    MSC_MOUSE_LMZ_CALIBRATION_FINISH = 25,
    MSC_REFRESH_DATA_SETTINGS = 26,
    MSC_SHOW_APP_PAIR_REQUEST_WINDOW = 27,
    MSC_REFRESH_FAQ_FINISH = 29,
    MSC_GET_BLUETOOTH_CONNECT = 30,
    MSC_CLOSE_VEXLOR_DEVICE_SERVICE = 31,
    MSC_MAGIC_STICK = 32,
    MSC_DOWNLOADED_FILE_SIZE_ERROR = 33,
    MSC_CDN_ERROR = 34,
    MSC_CAN_NOT_FIND_INTERNET_CONNECTION = 35,
    MSC_OPEN_PLEXA_DEBUG_MSG_WINDOW = 36,

    // These are logged by their numbers.
    MSC_DEVICE_RESET_DONE = 37,
    MSC_WIRELESS_STATUS = 38,
    MSC_BLUETOOTH_LINK = 39,
    MSC_DOCKING_STATE = 40,
    MSC_HARDWARE_NOTICE = 41,
    MSC_SAVE_FAILURE = 42, // with the system's reason
};

// Names for the log; a command without a name gives its number.
QString client_command_name(quint32 command);
QString monitor_command_name(quint32 command);

// The sending side of the monitor's server. Records for a product go to the GUI.
class monitor_ipc_server_i : public interface_i
{
public:
    static constexpr guid iid{"{52F17909-1104-4ED8-9801-557A77786D8C}"};

    virtual void send_data(int channel, const IPC_Command_Info &record) = 0;
    virtual void send_data(int channel, const QByteArray &bytes) = 0; // without a record around them
    virtual bool is_gui_connected() = 0;
    virtual bool is_connected(int channel) = 0;
    virtual void disconnect(int channel) = 0;
};
