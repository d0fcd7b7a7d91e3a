#pragma once

#include "foundation/log.h"
#include "foundation/product_registry.h"
#include "foundation/product_types.h"
#include "fwflash/updaters/bytes.h"
#include "fwflash/updaters/firmware_failure.h"
#include "fwflash/updaters/firmware_files.h"
#include "fwflash/updaters/hid_port.h"
#include "fwflash/updaters/update_target.h"
#include "platform/clock.h"

#include <functional>

// How an update tells its progress and passes its time. Called on the update's thread.
struct update_context {
    std::function<void(int)> show_maximum = [](int) {};
    std::function<void(int)> show_progress = [](int) {};
    std::function<void(int)> pause = sleep_ms;
};

// The bar and the pauses of one device's update.
class update_progress
{
public:
    explicit update_progress(const update_context &context)
        : m_context(context)
    {
    }

    void start(int maximum); // at 0
    void set(int value); // tells changes only
    void step() { set(m_value + 1); }
    int value() const { return m_value; }

    void pause(int ms) const { m_context.pause(ms); }
    bool wait_for(usb_address device, int rounds, int interval_ms) const;

private:
    const update_context m_context;
    int m_value = 0;
};

// Writes the firmware of one product. The constructor reads and checks every file and loads every library,
// and does not touch the device: what can fail without it has failed before anything is erased. Both the
// constructor and firmware_update throw firmware_failure.
class updater
{
public:
    updater(int type, const update_context &context)
        : m_type(type)
        , m_files(type)
        , m_progress(context)
    {
    }
    virtual ~updater() = default;

    virtual void firmware_update(const update_target &device) = 0; // may be tried again

protected:
    void pause(int ms) const { m_progress.pause(ms); }

    const int m_type;
    const firmware_files m_files;
    update_progress m_progress;
};

using updater_maker = std::unique_ptr<updater>(int type, const update_context &context);
