#include "simulated/model.h"

#include "simulated/devices/devices.h"
#include "simulated/firmware/loaders.h"

#include <algorithm>

bool is_serial(const simulated_interface &interface)
{
    return interface.size() == 1 && !interface[0].usage_page && interface[0].reports.empty();
}

// A plain descriptor: the reports are bytes without a meaning of their own.
QByteArray report_descriptor_of(const simulated_interface &interface)
{
    const auto word = [](quint8 item, int value) {
        return QByteArray(1, char(item)) + char(value & 0xFF) + char(value >> 8);
    };
    constexpr char main_items[] = {char(0x81), char(0x91), char(0xB1)}; // input, output, feature

    QByteArray descriptor;
    for (const simulated_collection &collection : interface) {
        descriptor +=
            word(0x06, collection.usage_page) + word(0x0A, collection.usage) + QByteArray("\xA1\x01", 2);
        for (const simulated_report &report : collection.reports) {
            if (report.id)
                descriptor += QByteArray("\x85", 1) + char(report.id);
            descriptor += QByteArray("\x15\x00\x26\xFF\x00\x75\x08", 7) + word(0x96, report.size - 1)
                + QByteArray("\x09\x01", 2) + main_items[int(report.kind)] + '\x02';
        }
        descriptor += '\xC0';
    }
    return descriptor;
}

const std::vector<simulated_model> &simulated_models()
{
    static const std::vector<simulated_model> models = [] {
        std::vector<simulated_model> all;
        for (const std::vector<simulated_model> &family : simulated_families())
            all.insert(all.end(), family.begin(), family.end());
        load_products();
        add_boot_loaders(all);
        return all;
    }();
    return models;
}

const simulated_model *find_simulated_model(const QByteArray &name)
{
    const auto &models = simulated_models();
    const auto found = std::find_if(
        models.begin(), models.end(), [&](const simulated_model &model) { return model.name == name; });
    return found == models.end() ? nullptr : &*found;
}
