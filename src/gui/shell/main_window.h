#pragma once

#include "gui/shell/successor_offer.h"
#include "gui/shell/tab_order.h"

#include <QMainWindow>
#include <QPointer>
#include <QTimer>

#include <functional>
#include <memory>
#include <optional>

class QVBoxLayout;
class apply_bar;
class control_center;
class dim_overlay;
class header_bar;
class migration_dialog_c;
class page_host;
class product_list;
class settings_link;

// The one window of the configuration program, without the desktop's frame: title bar, product pages and
// the profile bar. Its free space moves it, its edges resize it. It remembers its place.
class main_window final : public QMainWindow
{
    Q_OBJECT
public:
    explicit main_window(control_center &center);
    ~main_window() override;

    control_center &center() const { return m_center; }
    header_bar &header() const { return *m_header; }
    product_list &products() const; // stands in the title bar
    page_host &pages() const { return *m_pages; }

    void toggle_maximized();
    void open_settings(int page);
    void end(); // because the system or the user wants it from outside
    static void tell_of_save_failure(const QString &reason);

protected:
    bool event(QEvent *event) override;
    void closeEvent(QCloseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    bool focusNextPrevChild(bool next) override;

private:
    void offer_successor(const successor_offer &offer);
    void show_offer();
    void add_foot(QVBoxLayout &bands);
    void apply();
    void apply_and_close();
    void cancel();
    bool apply_the_rest();
    void when_applied(const std::function<void()> &act);
    bool tell_of_left_out();
    void close_when_applied();
    void tell_of_lost_monitor(bool while_applying);
    void restore_place();
    void follow_desktop();
    void settle();
    QSize get_own_size(const QSize &room) const;
    void save_place() const;
    void take_idle_keyboard();
    void show_darkness();
    void place_overlay();

    control_center &m_center;
    header_bar *m_header;
    page_host *m_pages;
    apply_bar *m_buttons;
    QVector<tab_band> m_tab_order;
    dim_overlay *m_overlay = nullptr; // while it is dimmed
    std::optional<successor_offer> m_offer; // waits
    QPointer<migration_dialog_c> m_successor; // while it is open
    std::unique_ptr<settings_link> m_settings;
    bool m_is_closing = false; // as soon as the running apply has ended, and without another
    bool m_is_ending = false; // the same, whatever the user is being told, but for an update's result
    bool m_knows_of_left_out = false; // the user; then the next X closes it all the same
    std::optional<QPoint> m_grip; // where the user holds it
    QTimer m_settling; // after a change of its size, place, state or room
    bool m_is_rearranged = true; // its room has changed, or it was maximised; else its place is the user's
    QSize m_last_size; // in which it has settled,
    double m_scale; // and at which scale
    QSize m_forced_size; // by a small room,
    QSize m_own_size; // in place of this one
};
