#include "utility/function_controls/pairing.h"

#include "foundation/product_registry.h"
#include "foundation/ui_text.h"
#include "kit/host.h"
#include "kit/popup_frame.h"
#include "platform/device_watcher.h"
#include "utility/function_controls/control_panel.h"

pair_fm_c::pair_fm_c()
    : m_step_1(make_widget<QCheckBox>("cb_step_1"))
    , m_step_2(make_widget<QLabel>("lb_step2"))
{
    setObjectName("pair_fm_c");
    setFixedWidth(415);
    auto *title = make_widget<QLabel>("lb_title", 885);
    title->setProperty("look", "caption");
    m_step_1->setAttribute(Qt::WA_TransparentForMouseEvents); // the receiver checks it
    m_step_1->setFocusPolicy(Qt::NoFocus);
    m_step_2->setWordWrap(true);
    for (QWidget *widget :
        {static_cast<QWidget *>(title), static_cast<QWidget *>(m_step_1), static_cast<QWidget *>(m_step_2)})
        widget->setProperty("font_role", "EurostileHea 14");

    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(20, 18, 20, 24);
    rows->setSpacing(18);
    for (QWidget *widget :
        {static_cast<QWidget *>(title), static_cast<QWidget *>(m_step_1), static_cast<QWidget *>(m_step_2)})
        rows->addWidget(widget);
    attach_to_host(this);
}

void pair_fm_c::retranslate()
{
    constexpr int plug_in = 893, now = 960, switch_on = 961;
    const QString product = global_func_c::get_disp_name(global_func_c::get_product_type(m_product_id));
    m_step_1->setText(m_texts[0].isEmpty()
            ? QString("%1 %2 %3").arg(get_ui_text(plug_in), product, get_ui_text(now))
            : m_texts[0]);
    m_step_2->setText(m_texts[1].isEmpty() ? get_ui_text(switch_on) : m_texts[1]);
    m_step_1->setToolTip(m_step_1->text());
}

int pair_fm_c::exec(const QString &caption, const QString &step_1, const QString &step_2, quint16 vendor_id,
    quint16 product_id, wireless_pair_client_i *client)
{
    m_texts[0] = step_1;
    m_texts[1] = step_2;
    m_product_id = product_id;
    m_client = client;
    m_step_1->setChecked(false);
    retranslate();

    const auto is_wanted = [=](const attached_device &device) {
        return device.vendor_id == vendor_id && device.product_id == product_id
            && device.mode == device_mode::hid;
    };
    device_watcher watcher;
    const auto follow = [&] {
        const auto devices = watcher.devices();
        set_connected(std::any_of(devices.begin(), devices.end(), is_wanted));
    };
    connect(&watcher, &device_watcher::device_attached, this, follow);
    connect(&watcher, &device_watcher::device_detached, this, follow);
    follow();

    popup_frame frame;
    frame.set_buttons(true, false);
    m_frame = &frame;
    const int answer = frame.run(this, caption);
    m_frame = nullptr;
    m_client = nullptr;
    setParent(nullptr);
    return answer;
}

void pair_fm_c::set_connected(bool connected)
{
    if (connected == m_step_1->isChecked())
        return;
    m_step_1->setChecked(connected);
    if (connected && m_client)
        m_client->on_dongle_connected();
}

void pair_fm_c::close()
{
    m_client = nullptr;
    if (m_frame)
        m_frame->reject();
}
