#include "simulated/wireless_twin.h"

#include <map>

namespace
{
std::recursive_mutex twins_mutex;
std::vector<wireless_twin *> twins;
} // namespace

std::shared_ptr<wireless_unit> wireless_twin::find_unit(const QByteArray &name, const unit_maker &make)
{
    static std::map<QByteArray, std::weak_ptr<wireless_unit>> units;
    const std::lock_guard lock(twins_mutex);
    std::shared_ptr<wireless_unit> unit = units[name].lock();
    if (!unit)
        units[name] = unit = make();
    return unit;
}

wireless_twin::wireless_twin(const simulated_model &model, way way, std::shared_ptr<wireless_unit> unit)
    : simulated_device(model)
    , m_way(way)
    , m_unit(std::move(unit))
{
    const std::lock_guard lock(twins_mutex);
    twins.push_back(this);
}

wireless_twin::~wireless_twin()
{
    const std::lock_guard lock(twins_mutex);
    std::erase(twins, this);
}

QVector<desk_control> wireless_twin::controls() const
{
    return {{"Battery", m_unit->battery, 100}, {"Cable", m_unit->has_cable}, {"Awake", m_unit->is_awake},
        {"In range", m_unit->is_in_range}};
}

void wireless_twin::set_control(const QString &name, int value)
{
    const bool was_linked = m_unit->is_linked();
    if (name == "Battery" && m_unit->battery.exchange(value) != value)
        tell_twins(change::battery);
    else if (name == "Cable")
        set_cable(value);
    else if (name == "Awake")
        m_unit->is_awake = value;
    else if (name == "In range")
        m_unit->is_in_range = value;
    if (m_unit->is_linked() != was_linked)
        tell_twins(change::link);
}

// Without a cable twin, the cable leads to a charger.
void wireless_twin::set_cable(bool is_plugged)
{
    std::unique_lock lock(twins_mutex);
    const auto cable = std::find_if(twins.begin(), twins.end(),
        [this](wireless_twin *twin) { return twin->m_unit == m_unit && !twin->is_receiver(); });
    wireless_twin *twin = cable == twins.end() ? nullptr : *cable;
    lock.unlock();
    if (twin && twin->is_plugged() != is_plugged)
        is_plugged ? twin->plug() : twin->unplug();
    if (m_unit->has_cable.exchange(is_plugged) != is_plugged)
        tell_twins(change::cable);
}

void wireless_twin::on_plugged(bool is_plugged)
{
    if (!is_receiver() && m_unit->has_cable.exchange(is_plugged) != is_plugged)
        tell_twins(change::cable);
}

void wireless_twin::tell_twins(change what)
{
    const std::lock_guard lock(twins_mutex);
    for (wireless_twin *twin : twins)
        if (twin->m_unit == m_unit && twin->is_plugged() && !twin->is_updating()) {
            const auto device = twin->lock();
            twin->on_unit_changed(what);
        }
}
