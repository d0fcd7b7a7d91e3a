#pragma once

#include "foundation/form_base.h"

#include <QPointer>
#include <QVariantAnimation>

#include <memory>

class QAbstractButton;
class QScrollBar;
class control_center;
class firmware_host;
class main_window;
class page_notice;

namespace Ui
{
class CControl;
}

// The pages of the selected product under their row of tabs. Remembers the page that was last open, and how
// far each was scrolled. Without pages a notice says why, and what to do.
class page_host final : public QWidget, public form_base_c
{
    Q_OBJECT
public:
    explicit page_host(main_window &window);
    ~page_host();

    QWidget *page_parent() const; // product kernels show their pages in it
    QWidget *tab_row() const;

    void leave_product(); // hides its page and its tabs, while it is still the selected one
    bool can_show(int type); // otherwise shows why not
    bool shows_old_news(int type) const; // the notice: there is another reason now, or none
    bool shows_update_result() const; // and asks the user to replug, or to try again
    void show_current_page();
    void show_welcome(); // no product is connected

    bool shows_notice() const; // in place of pages
    bool is_updating_firmware() const;

    void on_language_applied() override;

signals:
    void firmware_update_ended();

protected:
    bool eventFilter(QObject *object, QEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    struct page_tab {
        int page;
        QPointer<QAbstractButton> button;
    };

    void build_tabs();
    void fit_tabs();
    void clear_tabs();
    void open_tab(int page);
    void refresh_page();
    void show_notice(bool shown);
    void restore_scroll();
    void on_user_scrolled(int position);
    void update_prompt();
    void leave_prompt();
    void update_fades();
    void point_again();
    QString prompt_key() const;

    control_center &m_center;
    std::unique_ptr<Ui::CControl> m_form;
    page_notice *m_notice;
    firmware_host *m_firmware;
    QScrollBar *m_bar;
    QScrollBar *m_sideways; // has a range only in a narrow window
    QWidget *m_fade_top;
    QWidget *m_fade_bottom;
    QVector<page_tab> m_tabs;
    int m_page = 0;
    int m_wanted_scroll = 0; // also while the page is not tall enough for it
    QVariantAnimation m_glide; // of the page under the wheel
    QTimer m_rest; // runs out when the page has come to rest
    bool m_wheel_enabled = true;
};
