#pragma once

#include <QString>

class QWidget;
class settings_host;

// Posts a question to the maker's support at that address of the web service, and shows its answer.
QWidget *make_support_form(settings_host &host, const QString &address);
