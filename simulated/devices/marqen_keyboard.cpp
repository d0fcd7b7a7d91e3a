#include "simulated/devices/marqen_keyboard.h"

namespace
{
constexpr quint8 bluetooth_report = 0x17, bluetooth_news = 0xE0;

// A phone connects when Bluetooth is on and the phone is near.
class marqen_keyboard final : public table_keyboard
{
public:
    using table_keyboard::table_keyboard;
    ~marqen_keyboard() override { unplug(); }

    QVector<desk_control> controls() const override { return {{"Phone near", m_is_phone_near}}; }

    void set_control(const QString &, int value) override
    {
        const auto lock = this->lock();
        m_is_phone_near = value;
        follow_phone();
    }

    behaviour behaviour_in(int profile) const override
    {
        const auto lock = this->lock();
        behaviour all = table_keyboard::behaviour_in(profile);
        all["bluetooth"] = {m_record[3]};
        return all;
    }

    QString note() const override
    {
        const auto lock = this->lock();
        return !m_record[3] ? "Bluetooth off" : m_record[2] ? "Bluetooth connected" : "Bluetooth searching";
    }

protected:
    bool on_set_feature(int interface, const QByteArray &report) override
    {
        constexpr char reset_report = 17;
        if (report[0] == reset_report)
            m_record[2] = m_record[3] = 0;
        if (report[0] != char(bluetooth_report))
            return table_keyboard::on_set_feature(interface, report);
        set_result(report.size() == 5 && report[1] == 5 && report[4] == 1);
        m_record[3] = report[3];
        follow_phone();
        return true;
    }

    QByteArray on_get_feature(int interface, quint8 id, int size) override
    {
        if (id == bluetooth_report)
            return selected() == 0xC0 ? m_record : QByteArray();
        return table_keyboard::on_get_feature(interface, id, size);
    }

private:
    void follow_phone()
    {
        const char is_connected = m_record[3] && m_is_phone_near;
        if (std::exchange(m_record.data()[2], is_connected) != is_connected)
            tell(bluetooth_news, quint8(is_connected));
    }

    QByteArray m_record = QByteArray::fromHex("1705000000");
    std::atomic<bool> m_is_phone_near = true;
};
} // namespace

simulated_model make_marqen_model(const table_keyboard_row &row)
{
    simulated_model model = make_model(row);
    model.interfaces[2][0].reports.push_back({report_kind::feature, bluetooth_report, 5});
    model.make = [row](const simulated_model &made) { return std::make_unique<marqen_keyboard>(made, row); };
    return model;
}
