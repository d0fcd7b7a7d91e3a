#pragma once

#include "devices/mice/command_channel.h"

// The Melo 200 takes feature reports of 22 bytes and answers in input reports of the same form:
//
//     08 or 07 <length> <command> <sub-command> <data> <XOR of all before>
//
// Each request is acknowledged, with E0 in byte 4 when the mouse is busy; the answer to a question follows in
// a report of its own. Blocks travel in numbered packets of 16 bytes. A request here begins with its command.
class melo_200_channel : public command_channel
{
public:
    using command_channel::command_channel;

    static QByteArray frame(const QByteArray &request);
    enum class news { none, function, buttons, charging };
    static news news_in(const QByteArray &report); // what the mouse says without being asked

    // The failure goes to the log.
    answer ask(const QByteArray &request, const QString &failure);
    bool write(const QByteArray &request, const QString &failure);
    answer read_block(const QByteArray &request, const QString &failure);
    // Adds the size of the data to the request.
    bool write_block(const QByteArray &request, const QByteArray &data, const QString &failure);
    bool reset();

private:
    bool send(const QByteArray &request);
    answer await_reply(const QByteArray &request, int limit);
    bool is_accepted(const QByteArray &request, int limit);
    answer read_packets(const QByteArray &request);
    int write_packets(char command, const QByteArray &data); // the tries that it has cost; 0: done
};
