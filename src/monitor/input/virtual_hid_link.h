#pragma once

#include "hid/vhid_client.h"
#include "monitor/input/input_driver.h"

#include <QDeadlineTimer>
#include <QProcess>
#include <QTimer>

// The way to the virtual keyboard and mouse: starts synthhid and connects to the device that it makes.
class virtual_hid_link final : public QObject
{
public:
    virtual_hid_link();
    ~virtual_hid_link() override { close(); }

    void open(); // takes a moment
    void close();
    bool is_open() const { return m_is_open; }
    void tell_user_if_hopeless();

    vhid_client &client() { return m_client; }

private:
    void try_to_connect();
    void on_program_ended();
    void give_up();

    input_driver m_driver = input_driver::for_keys();
    vhid_client m_client;
    QProcess m_program;
    QTimer m_retry;
    QDeadlineTimer m_patience; // in real time: neither the system nor the user follows the suite's clock
    int m_pause = 0; // ms
    bool m_is_installing = false;
    bool m_is_open = false;
    bool m_has_failed = false;
};
