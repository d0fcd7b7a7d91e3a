#pragma once

#include "simulated/simulated_device.h"

#include <atomic>

// The mouse, keyboard or headset itself, which its cable and its receiver both lead to. A family derives from
// it for the records that the unit keeps.
struct wireless_unit {
    virtual ~wireless_unit() = default;

    std::recursive_mutex mutex; // for what a family adds
    std::atomic<int> battery = 80; // per cent
    std::atomic<bool> is_awake = true;
    std::atomic<bool> is_in_range = true;
    std::atomic<bool> has_cable = false; // then it charges

    bool is_linked() const { return is_awake && is_in_range; }
};

// One of the USB devices of a wireless product. Those that name the same unit share it for as long as one of
// them exists. On the desk each has the unit's battery, cable and radio link.
class wireless_twin : public simulated_device
{
public:
    enum class way { cable, receiver };
    enum class change { battery, cable, link };

    template <class Unit> static std::shared_ptr<Unit> unit_named(const QByteArray &name)
    {
        return std::static_pointer_cast<Unit>(find_unit(name, [] { return std::make_shared<Unit>(); }));
    }

    wireless_twin(const simulated_model &model, way way, std::shared_ptr<wireless_unit> unit);
    ~wireless_twin() override;

    wireless_unit &unit() const { return *m_unit; }
    bool is_receiver() const { return m_way == way::receiver; }
    bool reaches_unit() const { return !is_receiver() || m_unit->is_linked(); }

    // "Battery", "Awake", "In range", and "Cable", which plugs or unplugs the unit's cable twin.
    QVector<desk_control> controls() const override;
    void set_control(const QString &name, int value) override;

protected:
    // On every plugged twin of the unit, with the device locked: the moment for a report that tells of it.
    virtual void on_unit_changed(change) { }

private:
    using unit_maker = std::function<std::shared_ptr<wireless_unit>()>;
    static std::shared_ptr<wireless_unit> find_unit(const QByteArray &name, const unit_maker &make);

    void on_plugged(bool is_plugged) override;
    void set_cable(bool is_plugged);
    void tell_twins(change what);

    const way m_way;
    const std::shared_ptr<wireless_unit> m_unit;
};
