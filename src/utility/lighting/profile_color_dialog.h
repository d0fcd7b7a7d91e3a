#pragma once

#include "contracts/color_pickers.h"
#include "kit/popup_frame.h"

// Lets the user choose the colour by which the device shows that a profile is in use, or none.
class profile_color_dialog final : public popup_frame, public profile_color_indicator_window_i
{
public:
    profile_color_dialog();

    void *query_interface(const guid &id) override
    {
        return find_interface<profile_color_indicator_window_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }

    using popup_frame::exec;
    int exec(QWidget *button) override;
    void reject() override { popup_frame::reject(); }
    bool is_none_selected() override { return m_color.isValid() && m_color.alpha() == 0; }
    const QPixmap &image() override { return m_image; }
    QColor get_color() override { return m_color; }

private:
    QWidget *m_content;
    QColor m_color;
    QPixmap m_image;
};
