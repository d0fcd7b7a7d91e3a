#include "gui/lighting/lighting_preview.h"

#include "contracts/lighting.h"
#include "kit/host.h"
#include "platform/clock.h"

#include <QPainter>
#include <QRandomGenerator>

lighting_preview::lighting_preview()
{
    setObjectName("wg_orva_logo");
    setMinimumHeight(380);
    setAttribute(Qt::WA_OpaquePaintEvent);
    m_repaint.setSingleShot(true);
    connect(&m_repaint, &QTimer::timeout, this, qOverload<>(&QWidget::update));
    connect(&m_input, &QTimer::timeout, this, &lighting_preview::make_up_input);
    for (preview_device *device : {&m_mouse, &m_headset, &m_keyboard})
        connect(device, &preview_device::changed, this, [this] {
            if (!m_repaint.isActive())
                m_repaint.start(real_ms(50));
        });
}

void lighting_preview::play(scene wanted)
{
    orva_effect_controller_i *effects = get_effect_controller();
    if (!effects)
        return;
    const bool starts = m_scene == none && wanted != none;
    if (starts) {
        effects->set_enabled(true);
        effects->set_value(0);
    }
    for (preview_device *device : {&m_mouse, &m_headset, &m_keyboard})
        if (starts)
            effects->start_effect(device);
        else if (wanted == none)
            effects->stop_effect(device);

    m_scene = wanted;
    m_ticks = 0;
    if (wanted == typing || wanted == clicking)
        m_input.start(real_ms(100));
    else
        m_input.stop();
}

// Ten clicks, or ten strokes in one zone, then a rest of the same length.
void lighting_preview::make_up_input()
{
    constexpr int series = 10, press = 0, speed = 5;
    const QColor white = Qt::white;
    const int tick = m_ticks++ % (2 * series);
    if (tick == 0)
        m_typing_zone = QRandomGenerator::global()->bounded(m_keyboard.led_count());
    if (tick < series && get_effect_controller())
        get_effect_controller()->send_effect_event(m_scene == typing ? &m_keyboard : &m_mouse, press, &white,
            speed, m_scene == typing ? m_typing_zone : 1);
}

void lighting_preview::paintEvent(QPaintEvent *)
{
    constexpr QRect products(100, 80, 950, 430); // the picture has room to spare around them
    QPainter painter(this);
    painter.fillRect(rect(), Qt::black);
    if (m_picture.isNull())
        return;
    const double scale =
        std::min({1.0, double(width()) / products.width(), double(height()) / products.height()});
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.translate(rect().center());
    painter.scale(scale, scale);
    painter.translate(-products.center());
    painter.drawPixmap(0, 0, m_picture);
    painter.setCompositionMode(QPainter::CompositionMode_Plus); // the light of neighbours mixes
    for (const preview_device *device : {&m_mouse, &m_headset, &m_keyboard})
        device->paint(painter);
}
