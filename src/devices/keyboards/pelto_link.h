#pragma once

#include "devices/base/device_link.h"
#include "products/keyboards/pelto_model.h"

// The profile that a Pelto holds, in its own formats. What could not be read is empty.
struct pelto_profile {
    QByteArray light;
    QByteArray key_map;
    QMap<int, QByteArray> macros; // by their numbers
    bool option = false; // of the plain one; it has a say in the key map

    // Of the FX.
    QByteArray reaction_times;
    QByteArray options;
    QVector<QByteArray> pictures; // only the first is written
};

// Speaks to a Pelto, on the device's thread. A command is an unnumbered feature report
//
//     00 <command; bit 7 to read> <six bytes> <sum>
//
// and is answered in another one. Blocks follow in packets of 64 bytes. The FX confirms a block on its event
// interface with {4, 4}.
class pelto_link
{
public:
    pelto_link(device_link &device, const pelto_model &model, hid_device *events)
        : m_device(device)
        , m_model(model)
        , m_events(events)
    {
    }

    pelto_profile read_profile();
    QByteArray read_light();
    void write_changes(const pelto_profile &profile);
    void switch_to(const pelto_profile &profile);
    bool reset();

private:
    enum command : quint8 {
        option = 0x02,
        options = 0x03,
        reaction_times = 0x04,
        light = 0x08,
        key_map = 0x0D,
        macro = 0x11,
        picture = 0x12
    };

    QByteArray sealed(QByteArray report, int command) const;
    QByteArray request(int command, int second = 0, int index = 0, int packets = 0) const;
    QByteArray ask(int command, int second = 0, int index = 0);
    QByteArray read_block(int command, int size, int second, int index = 0);
    void read_macros(pelto_profile &profile);

    bool write_block(const QByteArray &head, int pause, const QByteArray &block, bool is_confirmed);
    void write_record(int command, const QByteArray &record);
    void write_keys(const pelto_profile &profile, int pause);
    void write_picture(const QByteArray &picture);
    void write_fx_light(QByteArray record, bool is_final);

    device_link &m_device;
    const pelto_model &m_model;
    hid_device *const m_events;
};
