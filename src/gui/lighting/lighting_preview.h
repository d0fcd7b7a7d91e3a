#pragma once

#include "gui/lighting/preview_device.h"

#include <QTimer>
#include <QWidget>

// The picture of the lighting products, lit by the real effects.
class lighting_preview final : public QWidget
{
public:
    enum scene { none = -1, basic_theme, typing, clicking, moving, adjusting_volume };

    lighting_preview();
    ~lighting_preview() override { play(none); }

    void play(scene wanted);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void make_up_input();

    const QPixmap m_picture{":/graphics/FX/Orva/ORVA-Products.png"};
    preview_device m_mouse{preview_mouse, 1000};
    preview_device m_headset{preview_headset, 1001};
    preview_device m_keyboard{preview_keyboard, 1002};
    scene m_scene = none;
    QTimer m_repaint;
    QTimer m_input;
    int m_ticks = 0;
    int m_typing_zone = 0;
};
