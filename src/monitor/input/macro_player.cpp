#include "monitor/input/macro_player.h"

#include "foundation/log.h"
#include "monitor/input/macro_playback.h"
#include "monitor/input/virtual_hid_link.h"
#include "persistence/macro_layouts.h"

struct macro_player::stage {
    virtual_hid_link link;
    held_keys keys{link.client()};
    std::map<monitor_device_i *, macro_playback> playbacks; // the devices only name them

    macro_playback &playback_of(monitor_device_i *device)
    {
        link.open();
        return playbacks.try_emplace(device, keys).first->second;
    }
};

macro_player::macro_player()
{
    m_thread.setObjectName("macros");
    m_postbox.moveToThread(&m_thread);
}

macro_player::~macro_player()
{
    if (!m_thread.isRunning())
        return;
    QMetaObject::invokeMethod(&m_postbox, [this] {
        m_stage.reset();
        m_thread.quit();
    });
    m_thread.wait();
}

void macro_player::post(std::function<void(stage &)> job)
{
    m_thread.start();
    QMetaObject::invokeMethod(&m_postbox, [this, job] {
        if (!m_stage)
            m_stage = std::make_unique<stage>();
        job(*m_stage);
    });
}

void macro_player::expect_macros(monitor_device_i *device)
{
    post([device](stage &stage) { stage.playback_of(device); });
}

void macro_player::on_macro_key(monitor_device_i *device, int key, int key_state, const QByteArray &record)
{
    macro_data_t data;
    memcpy(static_cast<void *>(&data), record.constData(), qMin<size_t>(record.size(), sizeof data));
    const macro_record_t macro = macro_data_layout.decode(&data, 0);

    post([=](stage &stage) {
        macro_playback &playback = stage.playback_of(device);
        if (stage.link.is_open()) // later it would be typed into who knows what
            playback.on_key(key, key_state, macro);
        else
            stage.link.tell_user_if_hopeless();
    });
    write_log(
        QString("CE_MACRO_TRIGGER f_key = %1,f_state = %2,macro_type_e = %3,cGroupName = %4,cMemberName = %5")
            .arg(key)
            .arg(key_state)
            .arg(macro.type)
            .arg(macro_data_layout.group(&data), macro.name()),
        false);
}

void macro_player::on_new_functions(monitor_device_i *device)
{
    if (m_thread.isRunning())
        post([device](stage &stage) {
            if (const auto found = stage.playbacks.find(device); found != stage.playbacks.end())
                found->second.on_new_functions();
        });
}

void macro_player::stop_macros(monitor_device_i *device)
{
    if (m_thread.isRunning())
        post([device](stage &stage) {
            if (stage.playbacks.erase(device) && stage.playbacks.empty())
                stage.link.close();
        });
}
