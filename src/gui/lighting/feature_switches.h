#pragma once

#include <QObject>
#include <QSet>

// Who lights the devices: the suite's own lighting system, or in its place the sync with the maker's other
// programs and the bridge to AlienFX. Every page that shows one of the three switches shares this object.
// When the window closes, what was not applied is taken back.
class feature_switches final : public QObject
{
    Q_OBJECT

public:
    feature_switches();
    ~feature_switches() override;

    // By product type: gui_lighting, parl, alien_fx.
    bool is_on(int feature) const { return m_on.contains(feature); }
    void set(int feature, bool is_on);
    void follow_devices(bool in_orva); // as they shine already, unless another feature lights them
    void apply();

signals:
    void changed(int feature);

private:
    void note(int feature, bool is_on);
    void switch_lighting(bool is_on);
    void switch_partner(int feature, bool is_on);

    QSet<int> m_on;
    QSet<int> m_applied;
};
