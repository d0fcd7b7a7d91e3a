#pragma once

#include <QCoreApplication>
#include <QEvent>
#include <QVector>

// What an effect has computed for one key, as the keyboard views take it.
struct effect_key_record {
    quint8 bytes[69] = {};
};

// One frame of an effect on its way to the keyboard that shows it.
struct effect_event final : QEvent {
    static constexpr auto number = QEvent::Type(3393);

    effect_event()
        : QEvent(number)
    {
    }

    int param = 0;
    int effect_id = 0; // of the effect, or of one of its layers
    int aux = 0;
    int view_mode = 1; // 0: the effect was started alone
    QVector<effect_key_record> keys;
};

inline void post_effect_event(QObject *receiver, int effect_id, int param, int view_mode,
    const QVector<effect_key_record> &keys, int aux)
{
    auto *event = new effect_event;
    event->param = param;
    event->effect_id = effect_id;
    event->aux = aux;
    event->view_mode = view_mode;
    event->keys = keys;
    QCoreApplication::postEvent(receiver, event);
}
