#pragma once

// Whether the monitor ended in order the last time. When it did not, its last log is kept apart, among the
// newest ten of its kind.
void record_start();
void record_end();
