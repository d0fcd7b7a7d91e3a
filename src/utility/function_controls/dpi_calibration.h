#pragma once

#include "foundation/form_base.h"
#include "kit/progress.h"
#include "utility/function_controls/dpi_proposal.h"

#include <QDialog>
#include <QElapsedTimer>

#include <optional>

class QPushButton;

// Explains the calibration and lets the user start it. The DPI value that he accepted, if he did. All of it
// closes when the panel that asked leaves, as it does when the mouse is unplugged.
std::optional<int> calibrate_dpi(const dpi_range &range, int current, const QWidget *panel);

// Covers the screen. After a countdown, targets appear one after the other, and the user clicks on each
// within a second; who is late begins again with a countdown. Then come the results.
class dpi_calibration_window final : public QDialog, public form_base_c, public animation_tool_client_i
{
public:
    dpi_calibration_window(const dpi_range &range, int current, QWidget *parent = nullptr);

    int proposed_dpi() const { return m_proposed; }

    void *query_interface(const guid &id) override
    {
        return find_interface<animation_tool_client_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void on_animation_cycle(int) override { }
    void on_animation_finished() override;

protected:
    void showEvent(QShowEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;

private:
    QWidget *make_header();
    QWidget *make_board();
    QWidget *make_markers();
    void start_countdown();
    void place_target();
    void start_again();
    void show_results();
    bool is_aiming() const { return !m_countdown && m_clicks.size() < m_markers.size(); }

    const dpi_range m_range;
    const int m_current;
    int m_proposed;
    QVector<aimed_click> m_clicks; // on the targets so far
    aimed_click m_now;
    int m_moves = 0; // since the last click
    QElapsedTimer m_clock;
    QTimer m_limit;
    std::unique_ptr<animation_tool_c> m_countdown;
    QVector<QLabel *> m_markers; // one for each target
    QVector<QLabel *> m_results;
    QWidget *m_board;
    QPushButton *m_accept;
    QPushButton *m_cancel;
};
