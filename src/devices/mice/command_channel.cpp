#include "devices/mice/command_channel.h"

#include "foundation/log.h"
#include "platform/clock.h"

void command_channel::pass_on_waiting()
{
    await([](const QByteArray &) { return false; }, 0);
}

command_channel::answer command_channel::await(const device_link::matcher &is_answer, int limit)
{
    const answer found = m_device.exchange(
        m_device.input(), [] { return true; }, is_answer, limit);
    m_has_answered |= found.has_value();
    return found;
}

void command_channel::pause_until(qint64 time)
{
    pause(int(time - now_ms()));
}

bool command_channel::note_end(bool is_done, const QString &failure)
{
    if (!is_done && !failure.isEmpty() && !has_given_up())
        write_log(failure);
    m_unanswered = std::exchange(m_has_answered, false) ? 0 : m_unanswered + 1;
    m_is_whole &= is_done;
    return is_done;
}

std::optional<int> find_mouse_code(std::span<const function_pair> pairs, int page)
{
    const auto found = std::ranges::find(pairs, page, &function_pair::page);
    return found == pairs.end() ? std::nullopt : std::optional(found->mouse);
}

std::optional<int> find_page_code(std::span<const function_pair> pairs, int mouse)
{
    const auto found = std::ranges::find(pairs, mouse, &function_pair::mouse);
    return found == pairs.end() ? std::nullopt : std::optional(found->page);
}
