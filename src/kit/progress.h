#pragma once

#include "contracts/progress.h"

#include <QLabel>
#include <QTimer>

class CProgress final : public QWidget, public progress_i
{
public:
    explicit CProgress(QWidget *parent = nullptr);

    void *query_interface(const guid &id) override { return find_interface<progress_i>(this, id); }
    void release() override { delete this; }
    void set_total(quint64 total) override;
    void set_progress(quint64 current) override;
    void set_bar_style(const QString &style_sheet) override { m_bar.setStyleSheet(style_sheet); }
    void set_frames(const QStringList &pictures) override;
    quint64 total() override { return m_total; }
    quint64 progress() override { return m_current; }
    QString percent_text() override;
    QWidget *widget() override { return this; }

protected:
    void resizeEvent(QResizeEvent *) override { show_progress(); }

private:
    quint64 shown_amount() const { return std::min(m_current, m_total); } // the total may have become smaller
    void show_progress();
    void show_next_frame();

    quint64 m_total = 100;
    quint64 m_current = 0;
    QWidget m_bar;
    QStringList m_frames;
    QLabel m_animation;
    int m_frame = 0;
    QTimer m_tick;
};

class animation_tool_c final : public QLabel, public animation_tool_i
{
public:
    animation_tool_c();

    void *query_interface(const guid &id) override { return find_interface<animation_tool_i>(this, id); }
    void release() override { delete this; }
    void set_frames(const QString &prefix, const QString &extension, int count, int loops,
        animation_tool_client_i *client) override;
    void start(int interval) override;
    QWidget *widget() override { return this; }

private:
    void tick();

    QStringList m_frames;
    int m_loops = 1;
    int m_cycles = 0;
    int m_next = 0;
    animation_tool_client_i *m_client = nullptr;
    QTimer m_tick;
};
