#pragma once

#include <QByteArray>

constexpr int aes_block = 16;

// AES over whole blocks, with a cipher such as "aes-128-cbc". A wrong size of blocks, key or start
// gives an empty result.
QByteArray encode_aes(
    const char *cipher, const QByteArray &blocks, const QByteArray &key, const QByteArray &start = {});
QByteArray decode_aes(
    const char *cipher, const QByteArray &blocks, const QByteArray &key, const QByteArray &start = {});

// Fills the last block with bytes that tell how many they are.
QByteArray pad_block(const QByteArray &text);
QByteArray remove_block_padding(const QByteArray &bytes);
