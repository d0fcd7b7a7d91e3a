#pragma once

#include <QByteArray>

#include <optional>

// The headsets' images are delivered enciphered: triple DES with three keys, chained blocks.
struct image_key {
    QByteArray key; // 24 bytes
    QByteArray initial_value; // 8 bytes
};

image_key build_image_key(); // from image_key.ini in the module's data folder

// Nothing for an empty input or a key of the wrong size; deciphering also wants whole blocks.
std::optional<QByteArray> tdes_cbc_decrypt(const QByteArray &input, const image_key &key);
std::optional<QByteArray> tdes_cbc_encrypt(const QByteArray &input, const image_key &key);

std::optional<QByteArray> decode_firmware_image(const QByteArray &image);
