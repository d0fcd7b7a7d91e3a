#pragma once

#include "contracts/firmware_upgrade.h"

#include <QWidget>

// The firmware-upgrade module in a window of its own, which stays open while a device is written.
class recover_window final : public QWidget
{
public:
    explicit recover_window(fwflash_i *(*create)(QWidget *caller));

    fwflash_i &module() { return *m_module; }

protected:
    void customEvent(QEvent *event) override;
    void closeEvent(QCloseEvent *event) override;

private:
    fwflash_i *m_module; // it belongs to its widget, and that to the window
    bool m_is_updating = false;
    bool m_has_failed = false;
};
