#pragma once

#include <QObject>

#include <vector>

// How the main window is covered while the user has to wait.
struct darkness {
    bool is_on = false;
    bool covers_header = true;
    bool has_animation = false;
    int alpha = 127;
    QString text;

    bool operator==(const darkness &) const = default;
};

// The main window is dimmed for as long as there is a reason. Each reason ends by itself.
class dimming final : public QObject
{
    Q_OBJECT
public:
    enum reason {
        dialog, // stands above it
        request, // a module waits for the monitor
        apply,
        reset,
        page, // waits for the settings of its device
    };

    ~dimming() override;

    const darkness &shown() const { return m_shown; }
    bool has(reason why) const;

    // Of all that there are, the oldest reason says how it looks.
    void add(reason why, bool covers_header, bool has_animation);
    void remove(reason why);
    void set_text(const QString &text);
    void set_alpha(int alpha);

signals:
    void changed();

private:
    struct look {
        reason why;
        bool covers_header;
        bool has_animation;
    };

    void show();

    std::vector<look> m_looks; // the oldest first
    darkness m_shown;
};
