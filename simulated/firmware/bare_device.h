#pragma once

#include "simulated/simulated_device.h"

// A product that has no twin of its own yet: it has the interfaces that the suite opens, tells its firmware
// version as that product does, and takes new firmware like every model. A twin may derive from it and pass
// on the reports that it does not know.
class bare_device : public simulated_device
{
public:
    using simulated_device::simulated_device;
    ~bare_device() override { unplug(); }

protected:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;
    bool on_output(int interface, const QByteArray &report) override;
    QByteArray on_get_input(int interface, quint8 id, int size) override;

private:
    void hear(int interface, const QByteArray &report);

    QByteArray m_answer; // to the last report, if that asked for the version
};

// Adds one, named "bare_" and its alias, for each product that takes firmware and has no model.
void add_bare_devices(std::vector<simulated_model> &models);
