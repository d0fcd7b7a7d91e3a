#pragma once

#include "contracts/bubbles.h"
#include "foundation/form_base.h"
#include "kit/callout.h"
#include "kit/host.h"

class QLabel;

// A title and an explanation for a point of the screen, below it or (callout::left) at its right.
class ctrl_info_fm_c final : public callout, public form_base_c, public ctrl_info_fm_i
{
public:
    explicit ctrl_info_fm_c(edge arrow_edge = top);

    void *query_interface(const guid &id) override
    {
        return find_interface<ctrl_info_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void show_info(const QString &title, const QString &comment, int x, int y) override;
    void close_info() override;
    bool is_info_shown() override { return isVisible(); }
    int info_width(const QString &title, const QString &comment) override;
    void set_max_width(int width) override { m_wanted_width = width; }

private:
    int text_width(const QString &title, const QString &comment) const;
    int frame_width() const;

    edge m_arrow_edge;
    int m_wanted_width = 0;
    QLabel *m_title;
    QLabel *m_comment;
    page_wheel_lock m_wheel;
};
