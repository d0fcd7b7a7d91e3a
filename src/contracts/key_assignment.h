#pragma once

#include "contracts/common_data.h"
#include "contracts/key_providers.h"

class product_kernel_i;
struct key_layout;

// The page on which keys get their functions: a function control that fills a whole page. Groups and their
// functions are read when the page is built.

class key_assignment_host_i : public interface_i // nobody asks for it by a number
{
public:
    virtual product_kernel_i *product_kernel() = 0;
    virtual interface_i *provider_root() = 0; // answers the interfaces of key_providers.h
};

class key_assignment_ctrl_funcs_i : public interface_i // component::key_assignment_control
{
public:
    static constexpr guid iid{"{0413A0DB-45A2-486A-8D0A-ED0331913BBD}"};

    virtual void set_host(key_assignment_host_i *host) = 0;
    virtual void refresh_page() = 0;
    virtual void reload_functions() = 0;
    virtual void refresh_function_marks() = 0;
    virtual void mark_function(const QString &group_title, const QString &name) = 0;
    virtual void mark_timer_function(const QString &group_title, int timer_id) = 0;
    virtual void mark_function_code(quint8 code) = 0;
    virtual void set_hotkey_option(int most_modifiers) = 0;
    virtual QString group_title(quint8 group) = 0;
    virtual QString function_name(quint8 code) = 0;

    // Files: layout, base, lit, key image, legends, key settings and perhaps a colour layer.
    virtual void set_keyboard_layout(quint8 region, const QVector<QString> &files, int view_mode) = 0;
    virtual void set_layout_size(int width, int height) = 0;

    // Other pictures for a view that is larger than this; the first that fits, by key, is taken.
    virtual void add_layout_variant(int key, int min_width, int min_height, const QString &base,
        const QString &lit, const QString &key_image, const QString &color_layer) = 0;

    virtual void set_group_functions(const QMap<quint8, QByteArray> &functions) = 0;
    virtual void set_groups(const QByteArray &groups) = 0;
    virtual void set_function_code_unavailable(quint8 code, bool unavailable) = 0;
    virtual void set_function_unavailable(
        const QString &group_title, const QString &name, bool unavailable) = 0;
    virtual void set_macro_functions_unavailable() = 0;
    virtual QMap<quint8, QByteArray> group_functions() = 0;
    virtual void set_all_functions_unavailable(bool unavailable) = 0;
    virtual void set_parl_functions_unavailable(bool unavailable) = 0;
    virtual void set_timer_functions_unavailable(bool unavailable) = 0;
};

class key_assignment_ctrl_funcs_ex_i : public interface_i // component::key_assignment_control_ex
{
public:
    static constexpr guid iid{"{FB1CCEE1-61AE-46D2-A50D-BD64FD76B3FB}"};

    virtual void set_host(key_assignment_host_i *host) = 0;
    virtual void refresh() = 0;
    virtual void reload() = 0;

    // Layout, base, lit, a key image for each layer, legends, key settings, a colour layer for each layer.
    virtual void set_layout_strings(quint8 region, const QVector<QString> &strings, int view_mode) = 0;
    virtual void set_view_pair(int design_width, int design_height) = 0;
    virtual void add_layout_variant(int key, int min_width, int min_height, const QString &base,
        const QString &lit, const QString &key_image, const QString &color_layer) = 0;
    virtual void add_layout_variant_lists(int key, int min_width, int min_height, const QString &base,
        const QString &lit, const QVector<QString> &key_images, const QVector<QString> &color_layers,
        int count) = 0;

    virtual void set_function_catalogue(const QMap<quint8, QVector<qint16>> &functions) = 0;
    virtual void set_group_order(const QByteArray &groups) = 0;
};

// Another face of both controls: in place of files the device is drawn, at whatever size there is room for.
class key_assignment_drawing_i : public interface_i
{
public:
    static constexpr guid iid{"{7C1E52A4-93B0-4D6F-8E27-5A0C41F9D3B8}"};

    virtual void set_drawn_layout(const key_layout &layout) = 0;
};

// Dialogs. Their calls return when they are closed: 1 for OK.

class assign_short_cut_fm_i : public interface_i // component::assign_hotkey
{
public:
    static constexpr guid iid{"{6104CB09-C428-40AB-B2C4-49CAE5CBEA18}"};

    virtual int exec(hotkey_data_t *record, int code, int most_modifiers) = 0; // OK writes the record
    virtual void close() = 0;
    virtual QString shortcut_text() = 0;
};

class create_timer_fm_i : public interface_i // component::create_timer
{
public:
    static constexpr guid iid{"{9ACB988B-9DDE-4B2C-B297-390C117247FE}"};

    virtual int exec() = 0;
    virtual void close() = 0;
    virtual int seconds() = 0;
    virtual QString name() = 0;
};

class edit_timer_fm_client_i : public interface_i
{
public:
    static constexpr guid iid{"{E0C6B132-DE29-40F9-BBA5-1B8369C20469}"};

    virtual int confirm_delete(int id) = 0; // not 0: the user is asked first
};

class edit_timer_fm_i : public interface_i // component::edit_timer; it works on copies
{
public:
    static constexpr guid iid{"{FC84B338-A6CE-4F94-8657-3251D53C1D83}"};

    virtual void add_timer(timer_data_t timer) = 0;
    virtual int timer_count() = 0;
    virtual const timer_data_t *timer_at(int index) = 0;
    virtual int deleted_count() = 0;
    virtual int deleted_id_at(int index) = 0; // -1: there is none
    virtual int exec(edit_timer_fm_client_i *client) = 0;
    virtual void close() = 0;
};

class mosue_btn_warning_fm_i : public interface_i // component::mouse_button_warning; others know it so spelt
{
public:
    static constexpr guid iid{"{D827DA6C-BCCB-48DF-9DE5-D665BC7333B4}"};

    virtual int show() = 0;
    virtual void close() = 0;
};
