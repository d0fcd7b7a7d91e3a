#pragma once

#include "persistence/product_notes.h"

#include <QMetaType>

class QWidget;

// The module "fwflash" exports fwflash_i *create(QWidget *caller): the dialog that updates one device. What
// happens there reaches the caller as custom events, whose payload is a byte array of a data stream.
class fwflash_i
{
public:
    virtual ~fwflash_i() = default;

    virtual void set_language(int language) = 0;
    virtual void set_pid(
        quint16 vendor, quint16 product, quint16 product_type, bool direct) = 0; // not through a receiver
    virtual void set_mode(quint8 mode) = 0; // fwflash_mode
    virtual QWidget *get_widget() = 0;
};

enum fwflash_mode : quint8 { FWFLASH_IN_GUI = 0, FWFLASH_RECOVERY = 1, FWFLASH_IN_INSTALLER = 2 };

enum fwflash_event : int {
    CE_FWFLASH_START = 1000, // qint16 product type
    CE_FWFLASH_FINISH = 1001, // qint16 product type, bool success
    CE_FWFLASH_HIDE = 1002, // qint16 product id
    CE_FIRMWARE_INFO = 1003, // the installer's, like all that follow: a plain Firmware_Info
    CE_PROGRESS_MAX = 1004, // a plain int
    CE_PROGRESS_VALUE = 1005, // a plain int
    CE_FWFLASH_DEVICES = 1008, // two lists of quint16, vendor and product ids
    CE_CABLE_NEWS = 1020, // a plain QString for the user: the device has lost its cable, or has it again
};

struct Firmware_Info {
    QString version; // of the image: "1.05"
    int mcu_ver = 0; // what the device tells, or 0
    int dfu_ver = 0;
    quint8 language_region = 0;
};
Q_DECLARE_METATYPE(Firmware_Info)
