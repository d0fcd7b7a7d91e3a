#pragma once

class QWidget;
class settings_host;

// A page of the settings dialog for the companion on the phone.
QWidget *make_monitoring_page(settings_host &host);
