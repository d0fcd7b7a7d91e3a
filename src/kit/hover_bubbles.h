#pragma once

#include "contracts/bubbles.h"
#include "foundation/form_base.h"
#include "kit/callout.h"
#include "kit/host.h"

class QLabel;
class hover_watcher;

// A bubble above the anchor.
class quick_info_fm_c final : public callout, public form_base_c, public quick_info_fm_i
{
public:
    quick_info_fm_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<quick_info_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void set_anchor(QWidget *anchor) override;
    void set_text(const QString &text) override;

protected:
    bool eventFilter(QObject *anchor, QEvent *event) override;

private:
    void show_bubble();
    void close_bubble();

    QLabel *m_text;
    hover_watcher *m_hover;
    page_wheel_lock m_wheel;
};

// One line beside the anchor, on the side that has room.
class tool_tip_fm_c final : public QWidget, public form_base_c, public tool_tip_fm_i
{
public:
    tool_tip_fm_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<tool_tip_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void set_anchor(QWidget *anchor, int placement, int gap) override;
    void set_text(const QString &text) override;
    void set_client(tool_tip_fm_client_i *client) override { m_client = client; }

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void show_tip();
    void close_tip();

    QLabel *m_label;
    hover_watcher *m_hover;
    tool_tip_fm_client_i *m_client = nullptr;
    int m_placement = right;
    int m_gap = 0;
};

// Where a tool tip of a size goes: on the wanted side of the anchor, else on the opposite one.
QPoint place_tool_tip(QSize size, const QRect &anchor, int placement, int gap, const QRect &screen);
