#include "contracts/ipc.h"
#include "foundation/ui_text.h"
#include "kit/popup_frame.h"
#include "modules/product_pages/setting_panel.h"
#include "platform/clock.h"
#include "products/base/wireless_rows.h"

#include <QBuffer>
#include <QLabel>
#include <QPointer>
#include <QTimer>

namespace
{
constexpr int text_calibrate = 499;

// The lift-off distance of a mouse that can measure it on the user's pad.
class lift_off_panel final : public listening_panel<plain_ctrl_funcs_listener_i>
{
public:
    explicit lift_off_panel(panel_parts parts)
        : listening_panel(std::move(parts))
    {
        plain_box box = row().box;
        box.rows.append({.kind = plain_row::button,
            .name = "bt_calibrate_lift_off",
            .text = text_calibrate,
            .act = [this](product_kernel_i &) { QTimer::singleShot(0, &m_limit, [this] { calibrate(); }); }});
        face<plain_ctrl_funcs_i>()->set_box(box);
        m_limit.setSingleShot(true);
        m_limit.callOnTimeout([this] { end(false); });
    }

    void refresh() override { face<plain_ctrl_funcs_i>()->set_value(value::lift_off, get(value::lift_off)); }

    void reset() override
    {
        setting_panel::reset();
        send_distance();
    }

    void on_record(quint32 command, const QByteArray &data) override
    {
        if (command == MSC_MOUSE_LMZ_CALIBRATION_FINISH && m_limit.isActive())
            end(!data.isEmpty() && data[0]);
    }

private:
    void on_row_changed(const QByteArray &name, int number) override
    {
        set(name, number);
        send_distance();
    }

    void send_distance()
    {
        const calibration_steps &steps = *row().calibration;
        if (!steps.distances)
            return;
        const int distance = get(value::lift_off);
        if (distance != calibration_steps::distance)
            send(steps.cancel); // or the calibration stays
        send(steps.distances[distance]);
        note_sent();
    }

    void note_sent()
    {
        if (auto *product = query<live_values_i>(&kernel()); product && row().calibration->distances)
            product->note_sent({value::lift_off});
    }

    // The mouse may be gone before the dialog is.
    void calibrate()
    {
        constexpr int limit = 60000; // ms
        popup_frame frame;
        m_hint = new QLabel(get_ui_text(wireless_text::move_the_mouse), &frame);
        m_hint->setObjectName("lb_calibration_hint");
        m_hint->setWordWrap(true);
        m_hint->setFixedWidth(415);
        m_hint->setContentsMargins(20, 24, 20, 24);
        m_frame = &frame;
        frame.set_buttons(false, true);
        QObject::connect(&m_limit, &QObject::destroyed, &frame, &QDialog::reject);

        const QPointer<QObject> life = &m_limit;
        if (row().calibration->prepare >= 0)
            send(row().calibration->prepare);
        send(row().calibration->start);
        m_limit.start(real_ms(limit));
        frame.run(m_hint, get_ui_text(wireless_text::lift_off));
        if (life && m_limit.isActive())
            end(false);
    }

    void end(bool is_measured)
    {
        m_limit.stop();
        send(is_measured ? row().calibration->keep : row().calibration->cancel);
        if (!is_measured) {
            send_distance(); // an older calibration comes back
            return m_hint->setText(get_ui_text(wireless_text::calibration_failed));
        }
        set(value::lift_off, calibration_steps::distance);
        note_sent();
        refresh();
        m_frame->accept();
    }

    void send(qint32 step)
    {
        QBuffer data;
        data.setData(write_all(step));
        kernel().send_command(CSC_LMZ_HRX_PROCESS, kernel().put_share_memory(&data));
    }

    QTimer m_limit; // runs while the mouse measures, and only then the next two are there
    popup_frame *m_frame = nullptr;
    QLabel *m_hint = nullptr;
};
} // namespace

std::unique_ptr<setting_panel> make_lift_off_panel(panel_parts parts)
{
    return std::make_unique<lift_off_panel>(std::move(parts));
}
