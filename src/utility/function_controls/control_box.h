#pragma once

#include "contracts/function_controls.h"
#include "foundation/form_base.h"
#include "kit/reset_to_default.h"

#include <memory>

class QCheckBox;
class QLabel;
class QPushButton;
class info_fm_c;

// component::control_box: the frame around every panel, with the small buttons that all controls share.
class ctrl_funcs_box_fm_c final : public QWidget,
                                  public form_base_c,
                                  public ctrl_funcs_box_fm_i,
                                  public reset_to_default_fm_client_i
{
public:
    static constexpr int frame = 11; // around the panel

    ctrl_funcs_box_fm_c();

    void *query_interface(const guid &id) override;
    void release() override { delete this; }

    void set_control(ctrl_funcs_i *control) override { m_control = control; }
    void set_reset_client(ctrl_funcs_box_fm_client_i *client) override { m_reset_client = client; }
    void set_icon(const QString &path) override;
    void set_title(const QString &text) override;
    void set_info(const QString &title, const QString &text) override;
    void set_favorite(bool favorite) override;
    void set_info_visible(bool visible) override;
    void set_reset_visible(bool visible) override;
    void set_favorite_visible(bool visible) override;
    void set_fixed_height(int height) override { setFixedHeight(height); }
    void place(QWidget *parent, QWidget *panel) override;
    void close() override { QWidget::close(); }

    void on_reset_answer(int answer) override;

protected:
    bool eventFilter(QObject *object, QEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void showEvent(QShowEvent *event) override;

private:
    void ask_for_reset();
    void place_header();

    QWidget *m_content;
    QWidget *m_icon;
    QWidget *m_slash;
    QLabel *m_title;
    QWidget *m_info_place;
    QCheckBox *m_favorite;
    QPushButton *m_reset;
    info_fm_c *m_info;
    std::unique_ptr<reset_to_default_fm_c> m_question; // made at the first click
    ctrl_funcs_i *m_control = nullptr;
    ctrl_funcs_box_fm_client_i *m_reset_client = nullptr;
};
