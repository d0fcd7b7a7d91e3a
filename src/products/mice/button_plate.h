#pragma once

#include "keys/key_layout.h"

// The Brel has a plate of side buttons that can be changed. Its record tells which positions are taken.
namespace button_plate
{
constexpr int positions_at = 27; // a bit for each; the byte behind them tells which are pairs

enum kind { no_button = -1, single_button = 1, double_button = 2 };
kind kind_of_entry(const QByteArray &plate, int entry); // in the block of the buttons

void fit_layout(key_layout &mouse, const QByteArray &plate); // the halves of a double button touch
} // namespace button_plate
