#pragma once

#include "simulated/wire.h"

#include <QByteArray>
#include <QString>

#include <functional>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

struct node_reply {
    int result = 0;
    int error = 0;
    QByteArray data; // what an ioctl writes back
};

// Serves the device nodes of one simulated device on a thread of its own: one request at a time, as hardware
// does. A handler gets the request and its data; it also hears when a reader goes.
class node_server
{
public:
    using handler = std::function<node_reply(const node_request &request, const QByteArray &data)>;

    ~node_server() { stop(); }

    int add_node(const QString &file, const handler &handler); // before start(); gives its number
    int add_serial_port(
        const QString &file, const std::function<void(const QByteArray &)> &receive); // to write to
    void start();
    void stop(); // the nodes vanish; programs that have them open read an end

    // To every program that has the node open, or to one reader.
    void send(int node, const QByteArray &report, int reader = 0);

private:
    struct serial_port {
        QString file;
        int port;
        int other_end; // kept open, so that reading waits while no program has the port
        std::function<void(const QByteArray &)> receive;
    };
    struct node {
        QString file;
        handler answer;
        int listener;
        std::map<int, int> readers; // their numbers and connections
    };
    void serve();
    void accept_request(node &node);
    void forget(node &node, int reader);

    void receive(const serial_port &port);

    std::vector<node> m_nodes;
    std::vector<serial_port> m_ports;
    std::mutex m_readers_mutex; // only the thread changes them
    int m_last_reader = 0;
    int m_wake = -1;
    std::thread m_thread;
};
