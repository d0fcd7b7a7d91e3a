#pragma once

class QWidget;
class settings_host;
class software_update;

// The pages of the settings dialog, each in the file of its name. A page applies a change at once.
QWidget *make_general_page(settings_host &host, software_update &update);
QWidget *make_update_center(settings_host &host, software_update &update);
QWidget *make_help_page(settings_host &host);
