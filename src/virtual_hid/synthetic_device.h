#pragma once

#include "platform/virtual_hid.h"

#include <optional>

// A keyboard and two mice without hardware. A program writes the control report [0x40, n, n bytes], and the
// n bytes come back as an input report of the device, which the system takes for real input.
// hid/vhid_client.h is the other end.
class synthetic_device
{
public:
    static virtual_hid_identity identity();
    static QByteArray report_descriptor();
    static std::optional<QByteArray> unwrap(const QByteArray &output); // nothing: no control report

    bool set_feature(const QByteArray &report);
    QByteArray get_feature(quint8 id) const; // empty: refused

private:
    char m_mode = 0;
};
