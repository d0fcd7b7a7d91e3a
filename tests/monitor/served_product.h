#pragma once

#include "simulated/system.h"
#include "tests/monitor/page_values.h"

// A twin under the real monitor, and its state as the pages have it.
struct served_product : page_values {
    explicit served_product(const char *name, int speed = 10, const QByteArray &refused = {})
        : page_values(name)
        , twin(make_simulated<simulated_device>(name))
        , monitor(speed)
    {
        twin->refuse_from(refused, -1);
        twin->plug();
    }

    bool is_known() { return gui.wait_for_product(type) && state->read(gui.states[type]); }
    bool apply() { return gui.apply(type, state->write_answer()); }
    QByteArray last_news(quint32 command) const { return last_news_in(gui, command); }

    bool reset()
    {
        const int before = gui.unlocks;
        gui.send(type, CSC_DRIVERRESET, {});
        return QTest::qWaitFor([&] { return gui.unlocks > before; }, 60000) && is_known();
    }

    bool has_heard(const char *hex) const // a report that begins so
    {
        return std::ranges::any_of(
            twin->log(), [head = QByteArray::fromHex(hex)](const exchanged_report &one) {
                return one.direction != exchanged_report::input
                    && one.direction != exchanged_report::get_feature && one.report.startsWith(head);
            });
    }

    std::unique_ptr<simulated_device> twin;
    running_monitor monitor;
    gui_client gui;
};
