#pragma once

#include "contracts/bubbles.h"
#include "contracts/function_controls.h"
#include "foundation/component_registry.h"
#include "foundation/form_base.h"

class QCheckBox;
class QLabel;
class QPushButton;

// component::control_box: the frame around every panel, with the small buttons that all controls share.
class ctrl_funcs_box_fm_c final : public QWidget,
                                  public form_base_c,
                                  public ctrl_funcs_box_fm_i,
                                  public reset_to_default_fm_client_i
{
public:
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
    void place_header();

    QWidget *m_content;
    QWidget *m_icon;
    QWidget *m_slash;
    QLabel *m_title;
    QWidget *m_info_place;
    QPushButton *m_reset;
    QCheckBox *m_favorite;
    component_ptr<info_fm_i> m_info;
    component_ptr<reset_to_default_fm_i> m_question;
    ctrl_funcs_i *m_control = nullptr;
    ctrl_funcs_box_fm_client_i *m_reset_client = nullptr;
};
