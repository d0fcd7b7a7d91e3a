#pragma once

#include "simulated/behaviour.h"
#include "simulated/simulated_device.h"

#include <map>

// A mouse that is spoken to in commands of 9 bytes without a report number: command, six bytes, and the sum
// of all that with its bits turned over. A question is answered by the next read.
class nuvo_se_mouse : public simulated_device, public behaving_twin
{
public:
    explicit nuvo_se_mouse(const simulated_model &model);
    ~nuvo_se_mouse() override { unplug(); }

    QByteArray held(quint8 command) const; // the six bytes last written with it
    behaviour behaviour_in(int profile) const override;

    void press_key(int id, bool down) override;
    QStringList buttons() const override { return {"DPI"}; }
    void press(const QString &button, bool down) override;
    QVector<QColor> lights() const override;

protected:
    bool on_set_feature(int interface, const QByteArray &report) override;
    QByteArray on_get_feature(int interface, quint8 id, int size) override;

private:
    void reset();

    std::map<quint8, QByteArray> m_held; // by the command that writes it
    quint8 m_question = 0;
};
