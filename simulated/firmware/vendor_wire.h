#pragma once

#include "simulated/wire_bytes.h"

// What chip vendors' libraries say to their boot loaders is their secret. Their stand-ins and the twins use
// this, as a feature report or as a line on a serial port:
//
//     5A <command> <first> <second> <data>        numbers of 4 bytes; answer: 5A <1: done> <data>
namespace vendor_wire
{
constexpr char report_id = 0x5A;
constexpr int data_at = 10;
constexpr int longest_data = 256;

constexpr int record_address = 0x3000; // of the version, for chips that keep one
constexpr int start_address = 0x3400;
constexpr int flash_size = 0x10000;
constexpr int page_size = 0x400;

const QByteArray command_key = "made-up command key";

enum command : char {
    enter = 'E', // the boot loader
    authenticate = 'A', // data: the key
    erase = 'X', // first and last address
    write = 'W', // address
    read = 'R', // address, size
    commit = 'C', // what was written is the firmware
    start = 'S', // the application

    // A sensor that is the controller
    save_profiles = 'P',
    read_register = 'G', // address
    erase_parameters = 'T',
    write_parameters = 'Q', // block, offset
};
} // namespace vendor_wire
