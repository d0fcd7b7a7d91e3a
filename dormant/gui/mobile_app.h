#pragma once

class control_center;

void show_mobile_app(control_center &center, bool is_shown); // among the connected products
