#pragma once

#include <functional>

class QWidget;
class settings_host;

// A page of the settings dialog for the companion on the phone. Whether the companion stands
// among the products is chosen there, see mobile_app.h.
QWidget *make_monitoring_page(settings_host &host, std::function<void(bool is_shown)> show_mobile_app);
