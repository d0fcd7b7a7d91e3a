#pragma once

#include "contracts/profile_records.h"
#include "products/base/profile_layout.h"

#include <QPixmap>

#include <optional>

class QIODevice;

// One complete profile, as files and the list of stored profiles hold it.
struct profile_content {
    int model_id = 0;
    profile_data_t data;
    game_file_name_t programs;
    QPixmap picture;
    QMap<QByteArray, QByteArray> parts; // the other items by name, as they travel; a missing one is new
    int passed_over = 0; // bytes of the stream that belong to other profiles
};

QByteArray write_profile(const profile_layout &layout, const profile_content &profile);

// None when the stream holds a profile of another kind, is damaged, or ends too early.
std::optional<profile_content> read_profile(const profile_layout &layout, QIODevice &stream);

// What its keys start on the computer: programs, files, command lines, addresses. Each once.
QStringList get_launches(const profile_content &profile);
void remove_launches(profile_content &profile);

// A file from anywhere: all of it must be one whole profile that this very product can use.
std::optional<profile_content> read_profile_file(int product_type, QIODevice &file);
