#pragma once

#include "contracts/mic_monitor.h"

// A sound server without cards has nothing that could be switched off.
struct switched_off final : mic_monitor_i {
    void *query_interface(const guid &) override { return nullptr; }
    void release() override { }
    void add_device(const QString &) override { }
    void remove_device(const QString &) override { }
    void set_change_client(const QString &, mic_monitor_change_client_i *) override { }
    int monitor_volume(const QString &) override { return 0; }
    void set_monitor_volume(const QString &, int) override { }
    bool is_monitor_muted(const QString &) override { return false; }
    void set_monitor_muted(const QString &, bool) override { }
    bool is_render_endpoint_disabled(const QString &) override { return speaker; }
    bool is_capture_endpoint_disabled(const QString &) override { return microphone; }

    bool speaker = false, microphone = false;
};
