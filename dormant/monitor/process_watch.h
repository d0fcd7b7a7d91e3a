#pragma once

class QProcess;

// Takes over into the log what a program that watches for the start of others has printed.
void read_detect_start_process_output(QProcess &watch);
