#pragma once

#include <QObject>

#include <set>

// How the main window is covered while the user has to wait.
struct darkness {
    bool is_on = false;
    bool covers_header = true;
    bool has_animation = false;
    int alpha = 127;
    QString text;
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
    bool has(reason why) const { return m_reasons.contains(why); }

    // The first reason says how it looks.
    void add(reason why, bool covers_header, bool has_animation);
    void remove(reason why);
    void set_text(const QString &text);
    void set_alpha(int alpha);

signals:
    void changed();

private:
    std::set<reason> m_reasons;
    darkness m_shown;
};
