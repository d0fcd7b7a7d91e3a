#pragma once

#include "contracts/profile_manager.h"
#include "kit/popup_frame.h"

class picture_window;

// component::image_editor
class image_editor_fm_c final : public popup_frame, public image_editor_window_i
{
public:
    image_editor_fm_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<image_editor_window_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }

    int exec_editor(const QPixmap *picture) override;
    void cancel_editor() override;
    bool is_cleared() override;
    const QPixmap *result_image() override { return &m_result; }

private:
    QLayout *make_picture_side();
    QLayout *make_preview_side();
    void browse();

    QWidget *m_content;
    picture_window *m_window;
    QPixmap m_result;
};
