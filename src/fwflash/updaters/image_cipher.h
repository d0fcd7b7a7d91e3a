#pragma once

#include <QByteArray>

#include <optional>

// The headsets' images are delivered enciphered: triple DES with three keys, chained blocks.
struct image_key {
    QByteArray key; // 24 bytes
    QByteArray initial_value; // 8 bytes
};

image_key build_image_key(); // from image_key.ini in the module's data folder

// Both give nothing unless there are whole blocks, and a key of the right size.
constexpr int tdes_block_size = 8;
enum class cipher_way { decipher, encipher };
std::optional<QByteArray> tdes_cbc(cipher_way way, const QByteArray &blocks, const image_key &key);
std::optional<QByteArray> tdes_cbc_decrypt(const QByteArray &blocks, const image_key &key); // and unpads

std::optional<QByteArray> decode_firmware_image(const QByteArray &image);
