#pragma once

#include "simulated/wire.h"

#include <QByteArray>
#include <QString>

#include <functional>
#include <mutex>
#include <thread>
#include <vector>

struct node_reply {
    int result = 0;
    int error = 0;
    QByteArray data; // what an ioctl writes back
};

// Serves the device nodes of one simulated device on a thread of its own: one request at a time, as hardware
// does. A handler gets the request and its data.
class node_server
{
public:
    using handler = std::function<node_reply(const node_request &request, const QByteArray &data)>;

    ~node_server() { stop(); }

    int add_node(const QString &file, const handler &handler); // before start(); gives its number
    void start();
    void stop(); // the nodes vanish; programs that have them open read an end

    void send(int node, const QByteArray &report); // to every program that has the node open

private:
    struct node {
        QString file;
        handler answer;
        int listener;
        std::vector<int> readers;
    };
    void serve();
    void accept_request(node &node);

    std::vector<node> m_nodes;
    std::mutex m_readers_mutex;
    int m_wake = -1;
    std::thread m_thread;
};
