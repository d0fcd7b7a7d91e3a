#pragma once

#include "foundation/form_base.h"

#include <QMap>
#include <QStackedWidget>

class QBoxLayout;
class QCheckBox;
class QLabel;
class QLineEdit;
class QPushButton;
class third_party_app_base_c;

// What the setup page of a client shows. Numbers are those of texts.
struct setup_row {
    struct link {
        const char *name;
        int text;
        const char *address; // its setting
    };
    struct entry {
        const char *name;
        int text;
        int value; // its place among the client's values
        int complaint = 0; // when it is empty; without one, CONNECT waits for it
        bool is_port = false;
        bool is_secret = false;
        bool is_repeated = false; // on the last page
    };

    const char *name;
    const char *pictures; // their folder
    int title;
    int introduction;
    int request;
    int success;
    std::vector<link> links;
    std::vector<entry> entries;
    QMap<int, int> failures; // by the client's state
    int info = 0;
    int policy = 0; // that the user must accept
    int code_request = 0; // for a service with a second factor, which becomes the client's last value
};

// Three steps: what the link is good for, what the user must enter, and that it stands.
class setup_page final : public QStackedWidget, public form_base_c
{
    Q_OBJECT
public:
    setup_page(third_party_app_base_c &client, bool is_linked);

signals:
    void finished();

private:
    enum step { introduction, entering, linked, second_factor };
    struct button {
        const char *name;
        int text;
        std::function<void()> act;
    };

    void showEvent(QShowEvent *) override { currentWidget()->setFocus(); }
    void keyPressEvent(QKeyEvent *event) override;
    QBoxLayout *add_step(int description, const button &back, const std::vector<button> &onwards);
    QPushButton *make_button(const button &row);
    void add_picture(QBoxLayout *column, const QString &name, const QString &file);
    void add_introduction();
    void add_entries();
    QLayout *make_field(const setup_row::entry &entry);
    void add_result();
    void add_second_factor();
    void allow_connecting();
    QString text_of(int field) const;
    int find_complaint() const; // about what was entered; 0 for none
    void connect_client();
    void show_result();
    void conclude_saving(bool is_kept);
    void complain(int title, int reason);

    third_party_app_base_c &m_client;
    const setup_row &m_row;
    QVector<QLineEdit *> m_fields; // as the row's entries
    QMap<int, QLabel *> m_repeated; // by entry
    QCheckBox *m_policy = nullptr;
    QPushButton *m_connect = nullptr;
    QStringList m_tried; // while the client connects with them
};

void run_setup(third_party_app_base_c &client, bool is_linked); // returns when the user has closed it
