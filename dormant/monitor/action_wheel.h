#pragma once

#include "contracts/monitor_kernel.h"
#include "platform/sounds.h"

#include <QWidget>

// Eight DPI values around a ring in the middle of the screen, while a button is held. The pointer is kept in
// the ring and marks one; its name is spoken when the wheel closes. The wheel changes no setting.
class action_wheel_c final : public QWidget
{
public:
    explicit action_wheel_c(monitor_kernel_i *kernel); // without a kernel the pointer is not confined

    void post_show(); // these two from any thread
    void post_hide();
    bool on_cursor_moved(int x, int y); // true: the pointer was pulled back onto the ring
    int marked_dpi() const; // 0 while the pointer is near the middle

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void open();
    void choose();
    void confine_pointer(bool is_confined);
    void follow_pointer();

    monitor_kernel_i *const m_kernel;
    QWidget *const m_ring = new QWidget(this);
    QWidget *const m_marker = new QWidget(this);
    sound_player m_player;
};
