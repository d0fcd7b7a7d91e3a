#pragma once

#include "foundation/form_base.h"

#include <QDialog>
#include <QTimer>

#include <memory>

class firmware_queue;

namespace Ui
{
class CUpdate_Progress;
}

// The installer's window. Nobody knows how long the files take, so their bar creeps up to 99 % and fills when
// they are done. A second bar follows the firmware. It accepts itself when both are at their end.
class CUpdate_Progress final : public QDialog, public form_base_c
{
public:
    explicit CUpdate_Progress(const firmware_queue &firmware);
    ~CUpdate_Progress();

    void set_install_done() { m_is_install_done = true; }
    void reject() override { } // there is no way back

private:
    void tick();

    std::unique_ptr<Ui::CUpdate_Progress> m_form;
    const firmware_queue &m_firmware;
    QTimer m_tick;
    bool m_is_install_done = false;
};
