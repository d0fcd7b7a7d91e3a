#pragma once

#include "gui/settings/software_update.h"

#include <QWidget>

// The button for the next step of the update, and the bar of the step under way. The general page and the
// update centre each have one.
QWidget *make_update_controls(software_update &update);

int get_status_text(const software_update &update); // its number
