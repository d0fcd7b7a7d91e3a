#pragma once

#include "simulated/model.h"
#include "simulated/node_server.h"

#include <QStringList>

// A HID device of one interface in the simulated system, with its node. The places are to be removed again,
// the last one first.
struct hid_node {
    int node; // its number in the server
    QStringList places;
};
hid_node add_hid_node(node_server &server, const QString &parent, int bus, const usb_ids &ids,
    const QByteArray &name, const QByteArray &place, const QByteArray &report_descriptor,
    const node_server::handler &handler);

// The answer to a question about the node itself, which needs no device; nothing for all others.
std::optional<node_reply> describe_hid_node(
    const node_request &request, int bus, const usb_ids &ids, const QByteArray &report_descriptor);
