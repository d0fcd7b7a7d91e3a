#pragma once

#include "contracts/firmware_upgrade.h"
#include "contracts/record_channel.h"

#include <QWidget>

// The firmware-upgrade module in a window of its own, which stays open while a device is written. The monitor
// leaves the device alone meanwhile.
class recover_window final : public QWidget
{
public:
    explicit recover_window(fwflash_i *(*create)(QWidget *caller));

    fwflash_i &module() { return *m_module; }
    // Ends the program, but never during an update. After one the user first reads how it went, unless this
    // is called again.
    void end();

protected:
    void customEvent(QEvent *event) override;
    void closeEvent(QCloseEvent *event) override;

private:
    void connect_monitor();
    void tell_monitor(int command);
    void start_update(int type);
    void finish_update(bool success);

    fwflash_i *m_module; // it belongs to its widget, and that to the window
    std::unique_ptr<record_channel> m_monitor;
    int m_updated = 0; // the product that is being written; 0: none
    bool m_has_failed = false;
    bool m_ends = false;
};
