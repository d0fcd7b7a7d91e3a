#pragma once

#include "gui/settings/software_update.h"

#include <QPointer>

class CSetting;
class control_center;
class main_window;

// Opens the settings dialog over the main window, and is the program as that dialog sees it.
class settings_link final : public settings_host
{
public:
    explicit settings_link(main_window &window);
    ~settings_link() override;

    void open(int row); // a dialog that is open stays on its page

    bool send_command(client_command command) override;
    int language() const override;
    void set_language(int language) override;
    QVector<listed_product> products() const override;

private:
    main_window &m_window;
    control_center &m_center;
    software_update m_update{*this};
    QPointer<CSetting> m_dialog;
};
