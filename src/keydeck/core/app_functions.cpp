#include "foundation/listener.h"
#include "foundation/log.h"
#include "keydeck/core/functions.h"
#include "keydeck/core/manager.h"
#include "platform/clock.h"

// Keys that show an outside program and act on it. They act when they are let go, with the value 0.

namespace
{
// Listens to the client that its settings name, which must have the face App.
template <class App>
class app_function : public smart_function,
                     public listener_i,
                     public third_party_app_function_listener_i,
                     public third_party_app_keydeck_function_i
{
public:
    app_function(const smart_key_row &row, keydeck_mgr_c &manager)
        : smart_function(row, manager)
    {
        connect(this, &smart_function::settings_changed, [this] {
            if (is_running())
                start_function();
        });
    }

    void *query_interface(const guid &id) override
    {
        return find_interface<keydeck_function_i, listener_i, third_party_app_function_listener_i,
            third_party_app_keydeck_function_i>(this, id);
    }
    void release() override { }
    int get_app_id() override { return settings().app; }
    void set_app_id(int app) override { edit({settings().levels, app}); }

protected:
    App *app() const { return query<App>(m_client); } // null while the function rests
    virtual void follow_app() { refresh(); }

private:
    void start_function() override
    {
        listen_to(m_manager.find_app(settings().app));
        follow_app();
    }

    void stop_function() override
    {
        listen_to(nullptr);
        follow_app();
    }

    void listen_to(third_party_app_function_i *client)
    {
        if (client == m_client)
            return;
        detach_listener_from(m_client, static_cast<listener_i *>(this));
        m_client = client;
        attach_listener_to(m_client, static_cast<listener_i *>(this));
        m_manager.connect_apps_in_use();
    }

    void on_mgr_released(listener_mgr_i *) override { m_client = nullptr; }
    void on_app_authorized(int) override { }
    void on_app_setup_changed(int) override { } // the manager connects
    void on_app_state_changed(int) override
    {
        if (!app())
            write_log(
                QString("m_app_function query interface failed, function id = %1").arg(row().id), false);
        follow_app();
    }

    third_party_app_function_i *m_client = nullptr;
};

// Always lit; the keyboard itself sends the media key. A player may say that there is no track to skip to.
class media_function final : public app_function<media_player_app_i>
{
    using app_function::app_function;

    bool is_lit(keydeck_listener_i *) override
    {
        if (!app() || row().id == SKF_PLAY_PAUSE)
            return true;
        return row().id == SKF_NEXT_TRACK ? app()->can_skip_next() : app()->can_skip_prev();
    }
};

class streaming_func_c final : public app_function<streaming_app_i>
{
    using app_function::app_function;

    bool is_lit(keydeck_listener_i *) override { return app() && app()->is_streaming(); }
    void set_value(int value, keydeck_listener_i *keyboard) override
    {
        smart_function::set_value(value, keyboard);
        if (value == 0 && app())
            app()->is_streaming() ? app()->stop_stream() : app()->start_stream();
    }
};

// A message ages through the levels, whose thresholds are seconds, and goes after two minutes in the last.
class instant_msg_func_c final : public app_function<instant_msg_app_i>
{
public:
    instant_msg_func_c(const smart_key_row &row, keydeck_mgr_c &manager)
        : app_function(row, manager)
    {
        m_next_level.setSingleShot(true);
        m_next_level.setTimerType(Qt::PreciseTimer);
        connect(&m_next_level, &QTimer::timeout, this, [this] { follow_app(); });
    }

private:
    static constexpr int second = 1000, slack = 50, time_in_last_level = 120 * second;

    qint64 age() const { return app() ? app()->get_message_age() + slack : 0; }
    bool is_lit(keydeck_listener_i *) override { return app() && app()->has_new_message(); }
    level_look look(keydeck_listener_i *) override
    {
        return settings().levels[settings().level_of(age(), second)];
    }

    void follow_app() override
    {
        m_next_level.stop();
        const qint64 age = this->age(); // before the look is chosen, so that no threshold slips between
        refresh();
        if (!is_lit(nullptr))
            return;
        const level_look &last = settings().levels.last();
        const qint64 never = std::numeric_limits<int>::max();
        qint64 next = last.is_used ? qint64(last.threshold) * second + time_in_last_level : never;
        if (age > next)
            return app()->clear_message();
        for (const level_look &level : settings().levels)
            if (const qint64 begin = qint64(level.threshold) * second; level.is_used && begin >= age)
                next = std::min(next, begin);
        if (next < never)
            m_next_level.start(real_ms(int(next - age + slack)));
    }

    void set_value(int value, keydeck_listener_i *keyboard) override
    {
        smart_function::set_value(value, keyboard);
        if (value == 0 && app())
            app()->clear_message();
    }

    QTimer m_next_level;
};

// A press answers a call and ends it. Held while it rings, the key warns, and after three seconds declines.
class instant_call_func_c final : public app_function<instant_msg_app_i>
{
public:
    instant_call_func_c(const smart_key_row &row, keydeck_mgr_c &manager)
        : app_function(row, manager)
    {
        m_warning.setSingleShot(true);
        m_declining.setSingleShot(true);
        connect(&m_warning, &QTimer::timeout, this, [this] { refresh(); });
        connect(&m_declining, &QTimer::timeout, this, [this] {
            m_pressed_in = CALL_NONE;
            app()->hang_up_call();
            refresh();
        });
    }

private:
    enum call_state_e { CALL_RINGING, CALL_ACTIVE, CALL_HANGING_UP, CALL_NONE };

    call_state_e call() const
    {
        return !app()                   ? CALL_NONE
            : app()->is_call_incoming() ? CALL_RINGING
            : app()->is_in_call()       ? CALL_ACTIVE
                                        : CALL_NONE;
    }

    bool is_lit(keydeck_listener_i *) override { return call() != CALL_NONE; }
    level_look look(keydeck_listener_i *) override
    {
        const bool warns = m_declining.isActive() && !m_warning.isActive();
        return settings().levels[warns  ? CALL_HANGING_UP
                : call() == CALL_ACTIVE ? CALL_ACTIVE
                                        : CALL_RINGING];
    }

    // A press counts only for the state in which it began.
    void follow_app() override
    {
        if (call() != m_pressed_in)
            forget_press();
        refresh();
    }

    void forget_press()
    {
        m_pressed_in = CALL_NONE;
        m_warning.stop();
        m_declining.stop();
    }

    void set_value(int value, keydeck_listener_i *keyboard) override
    {
        smart_function::set_value(value, keyboard);
        const call_state_e pressed_in = m_pressed_in;
        forget_press();
        if (value > 0)
            m_pressed_in = call();
        if (m_pressed_in == CALL_RINGING) {
            m_warning.start(real_ms(300));
            m_declining.start(real_ms(3000));
        } else if (value <= 0 && pressed_in != CALL_NONE) {
            pressed_in == CALL_RINGING ? app()->accept_call() : app()->hang_up_call();
        }
        refresh();
    }

    call_state_e m_pressed_in = CALL_NONE;
    QTimer m_warning;
    QTimer m_declining;
};
} // namespace

std::unique_ptr<smart_function> make_app_function(const smart_key_row &row, keydeck_mgr_c &manager)
{
    switch (row.source) {
    case function_source::stream:
        return std::make_unique<streaming_func_c>(row, manager);
    case function_source::message:
        return std::make_unique<instant_msg_func_c>(row, manager);
    case function_source::call:
        return std::make_unique<instant_call_func_c>(row, manager);
    default:
        return std::make_unique<media_function>(row, manager);
    }
}
