#pragma once

#include "devices/mice/command_channel.h"

// The Vask Ror Avo takes output reports of 64 bytes and answers in input reports of the same form:
//
//     <10 set, 90 get> <command> <length> <page, or number of the chunk> <data>
//
// A set is acknowledged with AC in byte 5; FA there is an error, with its code behind it. Macros travel in
// chunks of 60 bytes. What the mouse says by itself looks like the answer to a get of 7, 9 or 10.
class ror_avo_channel : public command_channel
{
public:
    using command_channel::command_channel;

    static constexpr int setting = 0x10, question = 0x90;
    static QByteArray frame(int kind, int command, const QByteArray &data = {}, int page = 0);

    // The failure goes to the log.
    answer get(int command, const QString &failure = {}, const QByteArray &data = {});
    bool set(int command, const QByteArray &data, const QString &failure = {}, int page = 0);
    answer get_macro(int command, const QString &failure); // the 60 bytes of its head, then its data
    bool set_macro(int command, const QByteArray &head, const QByteArray &data, const QString &failure);
    bool reset();

private:
    enum class outcome { done, again, again_at_a_price, refused };

    bool send(const QByteArray &request, int pause_before);
    answer await_reply(const QByteArray &request, int limit, int least = 0);
    outcome get_chunks(int command, QByteArray &macro);
    outcome set_chunks(int command, const QByteArray &head, const QByteArray &data);
    bool repeat(const std::function<outcome()> &attempt, const QString &failure);
};
