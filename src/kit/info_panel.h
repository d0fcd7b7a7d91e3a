#pragma once

#include "contracts/bubbles.h"

#include <QPixmap>
#include <QWidget>

#include <memory>

class QShortcut;
class ctrl_info_fm_c;

// The round "i" that explains what it stands beside.
class info_fm_c final : public QWidget, public info_fm_i
{
public:
    info_fm_c();
    ~info_fm_c();

    void *query_interface(const guid &id) override { return find_interface<info_fm_i>(this, id); }
    void release() override { delete this; }
    void attach_to(QWidget *container) override;
    void set_title(const QString &title) override { m_title = title; }
    void set_text(const QString &text) override { m_text = text; }
    void set_icon(const QString &normal_image, const QString &hover_image) override;
    void set_mode(int mode) override { m_bubble_at_right = mode == 1; }
    void set_max_width(int width) override { m_max_width = width; }

protected:
    void enterEvent(QEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void leaveEvent(QEvent *event) override;
    void hideEvent(QHideEvent *event) override;
    void mousePressEvent(QMouseEvent *) override { } // a dialog beneath must not start to move
    void paintEvent(QPaintEvent *event) override;

private:
    void close_bubble();

    std::unique_ptr<ctrl_info_fm_c> m_bubble; // made at the first hover
    QShortcut *m_escape; // closes the bubble before it closes the dialog
    QString m_title;
    QString m_text;
    QPixmap m_normal_image;
    QPixmap m_hover_image;
    bool m_bubble_at_right = false;
    int m_max_width = 0;
};
