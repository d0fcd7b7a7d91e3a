#pragma once

#include "contracts/popups.h"
#include "kit/drop_down.h"
#include "kit/popup_frame.h"

class QLabel;
class QLineEdit;
class QPushButton;

// Small dialogs in the frame of the suite.

class request_fm_c final : public popup_frame, public request_fm_i
{
public:
    request_fm_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<request_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    int request(const QString &popup_title, const QString &info_title, const QString &info_text,
        const QString &title, const QString &comment, bool hide_cancel) override;
    void close_request() override { reject(); }

private:
    QWidget *m_content;
    QLabel *m_title;
    QLabel *m_comment;
};

class website_fm_c final : public popup_frame, public open_website_fm_i
{
public:
    website_fm_c();

    void *query_interface(const guid &id) override
    {
        return find_interface<open_website_fm_i, listener_i, language_listener_i>(this, id);
    }
    void release() override { delete this; }
    void retranslate() override;
    int run() override;
    void close_request() override { reject(); }
    QString url() override;

private:
    QWidget *m_content;
    QLineEdit *m_address = nullptr;
};

class MediaSelectDialog final : public popup_frame, public select_player_fm_i, public combobox_fm_client_i
{
public:
    MediaSelectDialog();

    void *query_interface(const guid &id) override
    {
        return find_interface<select_player_fm_i, combobox_fm_client_i, listener_i, language_listener_i>(
            this, id);
    }
    void release() override { delete this; }
    int select_player(int current) override;
    int selected_player() override { return m_selected; }
    void close_select() override { reject(); }
    void on_selection_changed(combobox_fm_i *, int player) override { m_selected = player; }

private:
    QWidget *m_content;
    QPushButton *m_chooser;
    combobox_fm_c m_players;
    int m_selected = 0;
};
