#pragma once

#include <QObject>
#include <QPoint>

#include <bitset>
#include <memory>

// The keyboard and mouse of the whole desktop, whichever program has the focus. Keys are HID usages of the
// keyboard page. Without a display nothing arrives and every call answers false.

enum class mouse_button { left = 1, middle = 2, right = 3, back = 8, forward = 9 };

// Reports input without taking it from anyone. Auto-repeat is left out, and while the pointer moves it tells
// five times a second where it is.
class input_watcher final : public QObject
{
    Q_OBJECT
public:
    enum input { keys = 1, buttons = 2, moves = 4 }; // the wheel belongs to the buttons

    explicit input_watcher(int wanted);
    ~input_watcher() override;
    bool is_watching() const { return m_display != nullptr; }

signals:
    void key_pressed(int usage);
    void key_released(int usage);
    void button_pressed(mouse_button button, QPoint position);
    void button_released(mouse_button button, QPoint position);
    void wheel_turned(int steps, QPoint position); // away from the user is positive
    void pointer_moved(QPoint position);

private:
    void read_events();
    void on_move();
    void on_key(int keycode, bool pressed);
    void on_button(int number, bool pressed);

    struct connection;
    std::unique_ptr<connection> m_display;
    const int m_wanted;
    bool m_has_moved = false; // and is left alone for a moment
    std::bitset<256> m_down;
};

// Synthetic input, as if the user had pressed the key. Any thread may send.
enum class media_key { previous, next, play_pause, stop, mute, volume_down, volume_up, media_player };

bool send_key(quint8 usage, bool pressed);
bool send_key(media_key key, bool pressed);
bool tap_key(quint8 usage);
bool tap_key(media_key key);
bool send_button(mouse_button button, bool pressed);

struct lock_keys {
    bool num = false;
    bool caps = false;
    bool scroll = false;
};
lock_keys get_lock_keys();

bool is_button_held(); // by the user, also while the desktop keeps the mouse for itself
