#pragma once

#include "../utility/control_center.h"
#include "gui/settings/settings_dialog.h"
#include "gui/settings/software_update.h"

// The program around the settings dialog: it remembers what the monitor would be told.
struct played_host final : settings_host {
    control_center center;
    QVector<client_command> commands;
    QVector<listed_product> devices;

    bool send_command(client_command command) override
    {
        commands += command;
        return true;
    }
    int language() const override { return m_language; }
    void set_language(int language) override { center.set_language(m_language = language); }
    QVector<listed_product> products() const override { return devices; }

private:
    int m_language = 0;
};
