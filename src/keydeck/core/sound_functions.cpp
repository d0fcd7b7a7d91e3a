#include "keydeck/core/functions.h"
#include "keydeck/core/manager.h"
#include "persistence/stream.h"
#include "platform/audio.h"
#include "platform/clock.h"

namespace
{
// As bright as the speakers are loud, for half a second after each change.
class vol_func_c final : public smart_function
{
public:
    vol_func_c(const smart_key_row &row, keydeck_mgr_c &manager)
        : smart_function(row, manager)
    {
        m_shown.setSingleShot(true);
        connect(&m_shown, &QTimer::timeout, this, [this] { refresh(); });
    }

private:
    void start_function() override
    {
        m_volume = volume();
        connect(&m_manager.audio(), &audio_control::default_changed, this, [this] { m_volume = volume(); });
        connect(&m_manager.audio(), &audio_control::volume_changed, this, [this] {
            if (std::exchange(m_volume, volume()) == volume())
                return;
            m_shown.start(real_ms(500));
            refresh();
        });
    }

    void stop_function() override
    {
        m_manager.audio().disconnect(this);
        m_shown.stop();
    }

    int volume() { return qRound(100 * m_manager.audio().level(audio_end::speaker)); }
    bool is_lit(keydeck_listener_i *) override { return m_shown.isActive(); }
    level_look look(keydeck_listener_i *keyboard) override
    {
        level_look look = smart_function::look(keyboard);
        look.brightness = m_volume * 255 / 100;
        return look;
    }

    int m_volume = 0;
    QTimer m_shown;
};

// Lit while the speakers or the microphone are muted. Whatever value is set, it mutes or unmutes them.
class mute_func_c final : public smart_function
{
    using smart_function::smart_function;

    audio_end end() const { return row().id == SKF_MUTE_MIC ? audio_end::microphone : audio_end::speaker; }

    void start_function() override
    {
        connect(&m_manager.audio(), &audio_control::default_changed, this, [this] { follow_desktop(); });
        connect(&m_manager.audio(), &audio_control::volume_changed, this, [this] { follow_desktop(); });
        follow_desktop();
    }

    void stop_function() override { m_manager.audio().disconnect(this); }

    void follow_desktop()
    {
        const bool is_muted = m_manager.audio().is_muted(end());
        if (std::exchange(m_is_muted, is_muted) == is_muted)
            return;
        send_to_twin(SKM_FUNC_STATE, write_all(is_muted));
        refresh();
    }

    void set_value(int, keydeck_listener_i *keyboard) override
    {
        const bool mutes = !m_manager.audio().is_muted(end());
        m_manager.audio().set_muted(end(), mutes);
        smart_function::set_value(mutes, keyboard);
    }

    void on_twin_state(QDataStream &data) override { data >> m_is_muted; }
    bool is_lit(keydeck_listener_i *) override { return m_is_muted; }
    QColor get_color() override { return m_is_muted ? smart_function::get_color() : QColor(0, 0, 0, 0); }

    bool m_is_muted = false;
};
} // namespace

std::unique_ptr<smart_function> make_sound_function(const smart_key_row &row, keydeck_mgr_c &manager)
{
    if (row.source == function_source::volume)
        return std::make_unique<vol_func_c>(row, manager);
    return std::make_unique<mute_func_c>(row, manager);
}
