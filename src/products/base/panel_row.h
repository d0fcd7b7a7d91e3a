#pragma once

#include "contracts/components.h"
#include "contracts/function_controls.h"
#include "contracts/plain_control.h"
#include "contracts/product_kernel.h"

#include <optional>

using plain_options = QVector<plain_row::option>;

// What a mouse is sent with CSC_LMZ_HRX_PROCESS while it measures its lift-off distance.
struct calibration_steps {
    static constexpr int distance = 2; // its setting afterwards

    qint32 prepare = -1; // before the start; -1: there is no such step
    qint32 start = 1;
    qint32 keep = 2;
    qint32 cancel = 0;
    const qint32 *distances = nullptr; // for each distance the step that sets it at once; null: on apply
};

// One box on a page of settings. Its control shows those values of the product that it knows by name.
struct panel_row {
    component::id control = component::plain_control;
    int page = page_id::settings;
    plain_box box = {}; // of a plain control
    std::function<QVector<sleep_effect_entry_t>()> sleep_effects = {}; // that the LED time-out offers
    bool works_when_away = false; // pairing, as a rule
    std::optional<calibration_steps> calibration = {}; // of the lift-off distance
};
