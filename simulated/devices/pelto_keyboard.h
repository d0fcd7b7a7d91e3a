#pragma once

#include "products/keyboards/pelto_model.h"
#include "simulated/behaviour.h"
#include "simulated/simulated_device.h"

// A Pelto: commands of nine bytes in an unnumbered feature report, blocks in packets of 64 bytes. It holds
// one profile. A command whose sum is wrong fails, as does a packet that no command has announced.
class pelto_keyboard final : public simulated_device, public behaving_twin
{
public:
    explicit pelto_keyboard(const simulated_model &model);
    ~pelto_keyboard() override { unplug(); }

    QByteArray block(quint8 command, int number = 0) const; // records are whole reports
    behaviour behaviour_in(int profile) const override;

    void press_key(int id, bool down) override;
    QStringList buttons() const override;
    void press(const QString &button, bool down) override;
    QVector<QColor> lights() const override;

protected:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;
    bool on_output(int interface, const QByteArray &report) override;

private:
    using place = std::pair<quint8, int>;

    void reset();
    int size_of(quint8 command) const; // of its block; 0 for a record
    QVector<QColor> key_colors() const;
    void answer(quint8 command, int number);
    void tell(int event, int value = 0, int low_value = 0);
    void play_macro(int number);

    const pelto_model &m_model; // for where its keys lie
    const bool m_is_fx;
    std::map<place, QByteArray> m_blocks;
    QByteArray m_answer;
    std::optional<place> m_awaited;
    QByteArray m_packets;
};
