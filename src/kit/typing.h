#pragma once

#include <QObject>

class QWidget;

// What was typed into a field counts as soon as the user clicks elsewhere. Most buttons do not take the
// focus, so the field would not notice: this ends the typing at every press beside it, in all windows of the
// program.
class typing_watcher final : public QObject
{
public:
    typing_watcher();

    bool is_typing() const; // a moment ago he pressed a key in a field

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    static constexpr int pause = 1000; // ms
    qint64 m_last_key = -pause;
};

// Call it before the fields in this place show something else, such as another profile: what was typed
// belongs to what they show now. Nobody has confirmed it, so half a number does not count. The place may be a
// field itself, or null.
void finish_typing(const QWidget *place);

// The same for the pointer: a slider lets go of it, and lists and pickers close. Widgets hear of it as
// QEvent::UngrabMouse.
void release_pointer(const QWidget *place);
