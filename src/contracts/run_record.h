#pragma once

// Whether the monitor ended in order. When it did not, its last log is kept apart at the next start, among the
// newest ten of its kind.
void record_start();
void record_end();
bool has_crashed(); // for who has lost the monitor
